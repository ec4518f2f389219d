// Writes the tables of buildings, units, civilisations, strategies, scrolls, items, quests, brotherhoods, policies and
// armies of the past, and the settings of battles and of kings, from the rules of the game's balance:
//
//   node server/data/tables.mjs
import { readFileSync, writeFileSync } from 'node:fs';

import { circle } from './circles.mjs';

const levels = (count, row) => Object.fromEntries(Array.from({ length: count }, (_, n) => [`lv${n + 1}`, row(n + 1)]));
// People see these numbers: from 100 up, two digits and zeros.
const round = (x) => (x < 100 ? Math.round(x) : Number(x.toPrecision(2)));

// How many of a kind the palace allows at its levels from 1 to 10.
const allowed = {
  Factory: [2, 2, 2, 2, 3, 3, 3, 4, 4, 4],
  Bank: [1, 1, 2, 2, 2, 3, 3, 3, 3, 3],
  Treasury: [1, 1, 2, 2, 2, 3, 3, 3, 3, 3],
  Warehouse: [1, 1, 2, 2, 2, 3, 3, 3, 3, 3],
  Camp: [1, 2, 2, 2, 3, 3, 3, 3, 3, 3],
  EvolutionLab: [1, 1, 1, 1, 1, 1, 1, 1, 1, 1],
  Barrack: [1, 1, 1, 1, 1, 1, 1, 1, 1, 1],
  Intelligence: [0, 1, 1, 1, 1, 1, 1, 1, 1, 1],
  BlackSuite: [0, 0, 1, 1, 1, 1, 1, 1, 1, 1],
  ForeignMinistry: [0, 0, 1, 1, 1, 1, 1, 1, 1, 1],
  Cemetery: [0, 0, 0, 0, 1, 1, 1, 1, 1, 1],
};
const firstPalaceLv = (kind) => 1 + allowed[kind].findIndex((most) => most > 0);
const allowances = (palaceLv) =>
  Object.fromEntries(Object.entries(allowed).map(([kind, most]) => [`max${kind}`, most[palaceLv - 1] ?? 0]));

// In the order in which the barrack opens them.
const units = [
  'Swordsman', 'Archer', 'Chariot', 'Catapult', 'Galley', 'Spearman', 'Crossbowman', 'Horseman', 'Longbowman',
  'Pikeman', 'Arquebusier', 'Artillery', 'Warship', 'Grenadier', 'Musketman', 'Rifleman', 'MachineGunner', 'Tank',
  'AirForce', 'Battleship', 'ModernLight', 'ModernHeavy',
];
const unitTypes = {
  lightInfantry: ['Archer', 'Crossbowman', 'Longbowman', 'Arquebusier', 'Musketman', 'Rifleman', 'ModernLight'],
  heavyInfantry: ['Swordsman', 'Spearman', 'Pikeman', 'Grenadier', 'MachineGunner', 'ModernHeavy'],
  cavalry: ['Chariot', 'Horseman', 'Tank'],
  longRange: ['Catapult', 'Artillery'],
  airForce: ['AirForce'],
  navy: ['Galley', 'Warship', 'Battleship'],
};

// What the spies learn at each level of their house, and its picture.
const spySkills = [
  'SpyDisguise', 'SpyLockpick', 'SpyRope', 'SpyCipher', 'SpyPoison', 'SpyPigeon', 'SpyForgery', 'SpySpyglass',
  'SpyWiretap', 'SpySatellite',
];

// Of banks and factories it is a multiple of 20: they pay a twentieth of it every three seconds.
const production = (lv) => 20 * Math.round(5 * 1.16 ** (lv - 1));
const store = (lv) => round(10000 * 1.3 ** (lv - 1));
const civilisation = (lv) => (lv % 5 === 0 ? { unlockCiv: 2 * lv - 7 } : {});

const kinds = {
  Palace: {
    levels: 10, time: 2,
    row: (lv) => ({
      unlockPres: [0, 1, 2, 4, 6, 7, 9, 10, 12, 13][lv - 1],
      auto: lv, maxTimeSand: 20000 * lv, maxAtkTimes: 5 + lv, ...allowances(lv),
      ...(lv > 7 ? { buildTime: 86400 * 3 ** (lv - 7) } : {}),  // the last three take weeks: there is time for all else
    }),
  },
  EvolutionLab: {
    row: (lv) => ({ auto: Math.round(10 * 1.16 ** (lv - 1)), maxCivRes: round(5000 * 1.2 ** (lv - 1)) }),
  },
  Bank: { row: (lv) => ({ auto: production(lv), print: 60 * production(lv), ...civilisation(lv) }) },
  Treasury: { row: (lv) => ({ maxMoney: store(lv) }) },
  Factory: { row: (lv) => ({ auto: production(lv), ...civilisation(lv) }) },
  Warehouse: { row: (lv) => ({ maxMaterial: store(lv) }) },
  Barrack: {
    levels: 22, price: 2,
    row: (lv) => ({ unlockUnit: units[lv - 1], starNeed: lv < 5 ? 1 : 2, maxUnitQuene: 20, ...civilisation(lv) }),
  },
  Camp: { row: (lv) => ({ maxPopulation: 100 * lv }) },
  BlackSuite: {
    levels: 10, price: 1.5,
    row: (lv) => ({
      maxSpies: 5 * lv, trainMaterial: round(100 * 1.3 ** (lv - 1)), trainTime: round(10 * 1.3 ** (lv - 1)),
      name: spySkills[lv - 1],
    }),
  },
  Cemetery: {},
  ForeignMinistry: { price: 1.5 },
  Intelligence: { levels: 10, price: 1.5 },
};

function table(kind, { levels: count = 20, price = 1, time = 1, row = () => ({}) }) {
  return levels(count, (lv) => {
    const step = count === 10 ? 2 * lv - 1 : Math.min(lv, 20);  // kinds of ten levels grow twice as fast
    return {
      ...(kind === 'Palace' ? {} : { unlockPalaceLv: Math.max(firstPalaceLv(kind), Math.ceil(step / 2)) }),
      buildMaterial: round(250 * price * (count === 10 ? lv ** 3 : step ** 2.2)),
      buildTime: lv === 1 ? 10 : round(15 * time * 1.6 ** (step - 1)),
      expGained: 20 * step,
      ...row(lv),
    };
  });
}

const buildings = Object.fromEntries(Object.entries(kinds).map(([kind, rules]) => [kind, table(kind, rules)]));
buildings.Palace = { lv0: allowances(0), ...buildings.Palace };  // for a city without a palace

const unitRows = {};
for (const [unitType, names] of Object.entries(unitTypes))
  names.forEach((name, phase) => {
    const strength = 1.15 ** units.indexOf(name);
    unitRows[name] = {
      unitType, unitPhase: phase + 1, population: 1, atk: Math.round(10 * strength), health: Math.round(276 * strength),
    };
  });

const civilizations = {};
for (let n = 1; n <= 37; n++)
  civilizations[`civilization${n}`] = {
    civName: `civilization${n}`,
    evolutionLabLv: Math.ceil(n / 2),
    preID: n > 1 ? String(n - 1) : '',
    civilizationRes: round(400 * n ** 1.2),
    time: round(60 * 1.25 ** (n - 1)),
    expGained: 20 + 10 * n,
  };

// A scroll for the attack of each unit and one for its health, a compound scroll of the two, and what they need.
const attributes = {
  lightInfantry: 'atkAccuracy', heavyInfantry: 'armor', cavalry: 'miss',
  longRange: 'atkSplash', airForce: 'atkCriticalOdd', navy: 'rage',
};
const materials = {
  lightInfantry: ['gooseFeather', 'yewWood'], heavyInfantry: ['ironOre', 'leatherStrip'], cavalry: ['horseshoe', 'oats'],
  longRange: ['hempRope', 'stoneBall'], airForce: ['silk', 'lampOil'], navy: ['tar', 'oakPlank'],
};
const spells = [
  'DarkPower', 'ApolloPower', 'GoldenEra', 'EarthShake', 'IntrepidAssault', 'AgileRage', 'BattleTrance', 'WarofGod',
  'FanaticsArmor', 'WinterComing', 'FogofWar', 'PrimalRoar', 'ShadowofFear', 'LunaBlessing', 'SonofSun',
  'VengefulSpirit', 'RequiemofSouls',
];
const scrolls = Object.fromEntries(spells.map((scrollName, n) => [`scroll${n + 1}`, { scrollName, unlockUnit: 'null' }]));
const compoundScrolls = {};
units.forEach((unit, n) => {
  const { unitType, atk, health } = unitRows[unit];
  const [part1, part2] = materials[unitType];
  const needs = (times) => ({
    unlockUnit: unit, part1, part2, money: times * round(200 * 1.2 ** n), timeSand: times * round(30 * 1.15 ** n),
  });
  const part = (x) => Math.max(1, Math.round(x / 50));
  const [com1, com2] = [`${unit}Atk`, `${unit}Health`];
  scrolls[`scroll${18 + 2 * n}`] = { scrollName: com1, ...needs(1), atk: part(atk) };
  scrolls[`scroll${19 + 2 * n}`] = { scrollName: com2, ...needs(1), health: part(health) };
  compoundScrolls[`compoundScroll${n + 1}`] = { scrollName: `${unit}Both`, com1, com2, ...needs(2), [attributes[unitType]]: 1 };
});
const items = Object.fromEntries(Object.values(materials).flat().map((itemName, n) => [`item${n + 1}`, { itemName, count: 0, getCount: 0 }]));
// A step of research is priced by the strength to which it leads.
const strategies = {};
for (const name of [
  'WaterBait', 'WaterFlank', 'FireHumanwave', 'FireStorm', 'WindBlitz', 'WindMiss', 'AirDeception', 'AirDistraction',
  'EarthAmbush', 'EarthCover',
])
  strategies[name] = { maxStrength: 500, upgradeStep: 10 };
for (let k = 0; k <= 48; k++)
  strategies[20 + 10 * k] = {
    upgradeMaterial: round(2000 * 1.08 ** k), upgradeCivRes: round(200 * 1.08 ** k), upgradeTime: round(60 * 1.1 ** k),
  };

// What players are paid for. Quests are numbered from a round number for each category; players' records name them by
// these numbers, so one keeps its own for good.
const tasks = {};
const reward = (expGained, timeSand, gem) => ({ expGained, timeSand, gem });
const byLevel = (n) => reward(5 * n, 100 * n, n % 5 === 0 ? 10 : 0);
function quests(first, category, rows) {
  rows.forEach(([unlockObj, unlockLv, targetObj, targetLv, pay], n) => {
    tasks[`task${first + n}`] = { category, unlockObj, unlockLv, targetObj, targetLv, ...pay };
  });
}
// The first steps: buildings, and what no number tells but the deed itself.
quests(1, 'guide', [
  'campLv', 'trainUnits', 'openBattles', 'matchBattle', 'openInventory', 'bankLv', 'treasuryLv', 'factoryLv',
  'warehouseLv', 'evolutionLabLv', 'palaceLv', 'openMissions',
].map((step) => ['any', 0, step, ['factoryLv', 'palaceLv'].includes(step) ? 2 : 1, reward(20, 300, 5)]));
quests(13, 'daily', [['any', 0, '', 0, reward(50, 1000, 5)]]);

const watched = [
  'Palace', 'Barrack', 'Camp', 'ForeignMinistry', 'Bank', 'Treasury', 'Factory', 'Warehouse', 'Cemetery', 'Intelligence',
  'EvolutionLab',
];
const record = (kind, what) => kind[0].toLowerCase() + kind.slice(1) + what;
quests(20, 'buildings', watched.filter((kind) => kind !== 'Palace' && kind !== 'Factory')
  .map((kind) => ['palaceLv', firstPalaceLv(kind), record(kind, 'Nr'), 1, reward(5, 100, 0)]));
quests(40, 'buildings', Array.from({ length: 21 }, (_, n) => n + 2).flatMap((lv) => watched
  .filter((kind) => buildings[kind][`lv${lv}`])
  .map((kind) => [record(kind, 'Lv'), lv - 1, record(kind, 'Lv'), lv, byLevel(lv)])));

const ofUnits = (table) => Object.entries(table).filter(([, { unlockUnit }]) => unlockUnit !== 'null')
  .map(([id, { unlockUnit }]) => [unlockUnit, 0, id.match(/\d+/)[0], 2, reward(20, 300, 5)]);
quests(300, 'scrolls', ofUnits(scrolls));
quests(400, 'compoundScrolls', ofUnits(compoundScrolls));
quests(501, 'civilizations', Object.keys(civilizations).map((_, n) => ['any', n + 1, String(n + 1), 1, byLevel(n + 1)]));
const { strategyControl, constControl } = JSON.parse(readFileSync(new URL('gameSettings.json', import.meta.url)));
quests(600, 'strategy', Object.entries(strategyControl)
  .map(([name, opensAt]) => ['intelligenceLv', opensAt, name, 100, reward(50, 1000, 5)]));
quests(700, 'battles', [1, 5, 20, 100].flatMap((count) => ['matchBattleCount', 'campaignBattleCount']
  .map((counter) => [counter, 0, counter, count, reward(50, 500, 10)])));
quests(710, 'battles', [1, 5, 20, 100].map((count) => ['ubid', 1, 'broBattleCount', count, reward(50, 500, 10)]));
quests(800, 'gloryMedals', [300, 1000, 3000, 10000].map((medals) => ['gloryMedals', 0, 'gloryMedals', medals, reward(50, 0, 10)]));
quests(900, 'interact', [
  ['foreignMinistryLv', 1, 'ubid', 1, reward(50, 500, 10)],
  ...[20, 100, 500, 2000].map((coins) => ['ubid', 1, 'broDonation', coins, reward(50, 500, 10)]),
]);
quests(950, 'council', [['palaceLv', 2, 'openCouncil', 1, reward(50, 500, 10)], ['palaceLv', 3, 'payRespect', 1, reward(50, 500, 10)]]);

// A row a line.
function write(name, rows, depth) {
  const print = (value, left, indent) =>
    left === 0 || typeof value !== 'object' || !Object.keys(value).length
      ? JSON.stringify(value).replace(/([:,])(?=")/g, '$1 ').replace(/:(?=[\d[{])/g, ': ')
      : `{\n${Object.entries(value).map(([key, member]) => `${indent}\t"${key}": ${print(member, left - 1, `${indent}\t`)}`).join(',\n')}\n${indent}}`;
  writeFileSync(new URL(`${name}.json`, import.meta.url), `${print(rows, depth, '')}\n`);
}
write('Buildings', buildings, 2);
write('Units', unitRows, 1);
write('Civilizations', civilizations, 1);
write('Scrolls', scrolls, 1);
write('CompoundScrolls', compoundScrolls, 1);
write('items', items, 1);
write('Strategies', strategies, 1);
write('Tasks', tasks, 1);
// What a unit costs, and what each type begins with.
const price = ({ atk, health }) => {
  const exact = Math.round(atk + health / 2.76);
  const step = exact <= 100 ? 1 : exact < 1000 ? 10 : 100;
  return step * Math.floor(exact / step);
};
const trainTime = (unit) => Math.round(2.3 * price(unit) ** 0.556);
const recruits = JSON.parse(readFileSync(new URL('newPlayer.json', import.meta.url))).units;

write('BrotherhoodLv', levels(100, (lv) => ({ totalContribution: 100 * (lv - 1) ** 2 })), 1);
// A brotherhood's barrack opens the same units as those of the players.
const broBarrack = levels(22, (lv) => {
  const buildMaterial = round(5000 * 1.4 ** (lv - 1));
  return {
    unlockUnit: units[lv - 1], maxPopulation: 500 * lv, buildMaterial, buildTime: round(buildMaterial / 10),
    unlockBrotherhoodLv: lv,
  };
});
write('Barrack', broBarrack, 1);
// What each begins with.
const { unitType: firstType, unitPhase, atk, health } = unitRows[broBarrack.lv1.unlockUnit];
write('newBrotherhood', {
  lv: 1, totalContribution: 0, proPoints: 0, maxMember: 30, warStatus: 0, inventoryV2: 1,
  money: 0, material: 0, timeSand: 0, civilizationRes: 0,
  members: {}, applicants: {}, scrolls: {}, compoundScrolls: {}, items: {},
  barrackLv: 1,
  barrack: { currentLv: 1, maxPopulation: broBarrack.lv1.maxPopulation, currentPopulation: 0 },
  units: {
    ...recruits,
    [firstType]: {
      ...recruits[firstType], unitPhase, atk, health, price: price({ atk, health }), trainTime: trainTime({ atk, health }),
      star: 1,
    },
  },
  borrowHistory: [],
  memberBuff: Object.fromEntries(Array.from({ length: 13 }, (_, n) => [n + 1, {
    curLv: 0, maxLv: 10, factor: 200, unlockLv: n + 1, unlockForeignMinistryLv: Math.ceil((n + 1) / 2), resType: n % 2,
  }])),
}, 2);

// What the councils can enact, one after the other. Each needs respect (1) or civilisation points (2). The strength is a
// percentage; that of a mission is the number of its run, and every odd policy helps in the war.
const civil = { 2: 10, 4: 0, 6: 5, 8: 0, 10: 10, 12: 10, 14: 0, 16: 20 };
write('policies', Object.fromEntries(Array.from({ length: 16 }, (_, n) => n + 1).map((n) => [`policy${n}`, {
  status: 0, requireType: n in civil ? 2 : 1, requireNum: n in civil ? 200 * n : n, funcNum: civil[n] ?? n + 1,
}])), 1);

// The armies of the past, two for each level of the barrack, in the order of their dates. They have what a barrack of
// that level has brought: each unit of a type adds its strength to that of those before it. The first ones are small
// enough for who has just begun.
const firstArmies = { 2: [4, 6], 3: [7, 10] };
const years = [
  '1457 BC', '1274 BC', '490 BC', '480 BC', '331 BC', '216 BC', '202 BC', '202 BC', '52 BC', '31 BC', '208 AD', '378 AD',
  '451 AD', '636 AD', '732 AD', '955 AD', '1066 AD', '1187 AD', '1212 AD', '1260 AD', '1346 AD', '1380 AD', '1410 AD',
  '1415 AD', '1453 AD', '1526 AD', '1571 AD', '1600 AD', '1631 AD', '1683 AD', '1709 AD', '1757 AD', '1781 AD',
  '1805 AD', '1805 AD', '1812 AD', '1813 AD', '1815 AD', '1863 AD', '1905 AD',
];
const campaigns = Object.fromEntries(years.map((battleTime, n) => {
  const lv = 1 + Math.floor(n / 2), open = units.slice(0, lv);
  const types = Object.entries(unitTypes).map(([type, names]) => [type, names.filter((name) => open.includes(name))]);
  const own = firstArmies[lv]?.[n % 2] ??
    Math.round(((n % 2 ? 7.5 : 5) * lv ** 1.5) / types.filter(([, names]) => names.length).length);
  const sum = (names, kind) => names.reduce((all, name) => all + unitRows[name][kind], 0);
  const army = types.flatMap(([type, names]) => [
    [`${type}Phase`, names.length], [`${type}Own`, names.length ? own : 0], [`${type}Atk`, sum(names, 'atk')],
    [`${type}Health`, sum(names, 'health')], [`${type}Armor`, 50],
  ]);
  const battleName = `battle${n}`;
  return [battleName, { unlockBarrackLv: lv, battleName, battleTime, battleDes: battleName, ...Object.fromEntries(army) }];
}));
write('Campaigns', campaigns, 1);

// Settings of battles that follow a rule. What stands in gameSettings.json counts before these.
const numbered = (prefix, count, row, suffix = '') =>
  Object.fromEntries(Array.from({ length: count }, (_, n) => [prefix + (n + 1) + suffix, row(n + 1)]));
const bands = (prefix, count, width, row = () => ({})) =>
  numbered(prefix, count, (n) => ({ min: width * (n - 1), max: n === count ? 0 : width * n - 1, ...row(n) }));
// What the places of a ranking pay.
const lastPlaces = [1, 2, 3, 5, 8, 12, 16, 20, 30, 40, 50, 60, 70, 80, 90, 1000000];
const rankRewards = Object.assign({}, ...lastPlaces.map((last, n) => ({
  [`rank${n + 1}Min`]: (lastPlaces[n - 1] ?? 0) + 1, [`rank${n + 1}Max`]: last, [`rank${n + 1}Gem`]: 16 - n,
})));
const byStar = (prefix, suffix, row) => Object.fromEntries([1, 2, 3, 4, 5].map((star) => [prefix + star + suffix, row(star)]));

// The world war. A city's garrison has the best units of its star's barrack, for equally much gold of each type.
function garrison(star) {
  const known = units.slice(0, 4 * star).map((name) => unitRows[name]);
  const best = Object.keys(unitTypes).flatMap((type) => known.findLast(({ unitType }) => unitType === type) ?? []);
  return { units: Object.fromEntries(best.map((unit) => {
    const { unitType, unitPhase, atk, health } = unit;
    const own = Math.round((30000 * 2 ** (star - 1)) / best.length / price(unit));
    return [unitType, { ...recruits[unitType], unitPhase, own, atk, health, price: price(unit) }];
  })) };
}
const worldWarSettings = {
  ...numbered('nationWarBonus', 10, () => 10),
  ...byStar('cityStar', 'AttackWindow', () => 3600), specialCityAttackWindow: 7200,
  ...byStar('cityStar', 'MaxOwner', () => 3), specialMaxOwner: 10,
  ...byStar('cityStar', 'Defense', garrison),
  // The capitals of US, GB, RU, CN, JP, KR and TW.
  specialCityList: Object.fromEntries([
    '311a2b66-b419-4a34-9184-6f676e158657', '52abcab2-0336-4621-95fc-de57144c3fbe',
    '37162860-cb02-4f7f-94c1-cca0f169dcd1', 'a5b8f6b4-9274-4c7e-b816-35b776e160ee',
    'ea708771-1956-47f8-898d-340f4a7eec35', '9bc896f1-bbb2-4155-bcca-ebaa4d0cb6f1',
    '94a32db2-76b9-4e32-92f7-0c164cce6864',
  ].map((id) => [id, 1])),
  specialCityScore: 500,
  moneyValueRatio: 5000, materialValueRatio: 5000, tsValueRatio: 100, civResValueRatio: 200,
  ...Object.assign({}, ...Array.from({ length: 10 }, (_, n) => ({
    [`th${n + 1}MaxValue`]: round(10000 * 1.5 ** n), [`th${n + 1}MaxTS`]: 500 * (n + 1),
    [`th${n + 1}BoxValue`]: round(3000 * 1.5 ** n),
  }))),
};
write('battleSettings', {
  honorRewardControl: { rewardPeriod: 24, ...rankRewards },
  arenaControl: {
    attackControl: { maxTSTimes: 3, baseTS: 100, palaceRatio: 1, timeRatio: 1, gemRatio: 1, gemBase: 2, gemMax: 100 },
    rewardControl: {
      star1Min: 1, star1Max: 1, star2Min: 0, star2Max: 0, ...rankRewards,
      ...numbered('rank', 16, (n) => 5 * (17 - n), 'Coin'),
    },
  },
  honorControl: {
    ...bands('', 30, 100, (n) => ({ limit: round(5000 * 1.2 ** (n - 1)), reward: round(250 * 1.2 ** (n - 1)) })),
    ...bands('group', 10, 300),
  },
  pvpControl: numbered('maxHonor', 22, (lv) => (lv === 22 ? 1000000 : 300 * lv)),
  resRobPercent: numbered('th', 10, () => 30),
  civRobPercent: numbered('th', 10, () => 10),
  worldWarSettings,
  worldDominationControl: { lvFactor: 400, ...numbered('st', 5, (star) => 2 * star), ...byStar('st', 'v2', (star) => 2 * star) },
  wwTSRatio: 100,
}, 2);

// A package raises the palace at once, for what it would cost in gems to pay for its levels and to finish them.
const inGems = (amount, exponent, times) => (constControl[times] / 100) * amount ** (constControl[exponent] / 100);
const palacePackages = Object.fromEntries([[2, 5], [6, 7], [8, 9]].map(([first, last]) => {
  const passed = Object.values(buildings.Palace).slice(first, last + 1);
  const gemPrice = round(passed.reduce((sum, { buildTime, buildMaterial }) =>
    sum + inGems(buildTime, 'GEM_TIME_EXPONENT', 'GEM_TIME__TIMES') +
    inGems(buildMaterial, 'SHOP_RES_MATERIAL_EXPONENT', 'SHOP_RES_MATERIAL_TIMES'), 0));
  return [`PalacePkgLv${last}`, { normalPrice: gemPrice, gemPrice }];
}));

// Settings of what kings rule by, and of the chests that bring such goods.
const qualities = ['White', 'Green', 'Blue', 'Purple', 'Orange'];
const each = (names, row) => Object.fromEntries(names.map((name, n) => [name, row(n)]));
const byRank = (first, last, row) => ({ ...numbered('th', 10, (n) => row(first, n)), ...numbered('v', 10, (n) => row(last, n)) });
// How many slots levels bring: [from this level on, so many], ...
const atLevels = (steps) => (n) => steps.findLast(([from]) => n >= from)[1];
const slots = (palace) => ({
  ...numbered('th', 10, atLevels(palace)), ...numbered('v', 10, atLevels([[1, 0], [4, 1], [7, 2], [10, 3]])),
});
const kingConfig = ({ rows, jewel, jewelLimit, advantages, itemArray, buffTypes, effect }) => ({
  mainAttrLv: levels(25, (lv) => ({
    quality: qualities[Math.ceil(lv / 5) - 1], unlockPalace: Math.max(5, Math.ceil(lv / 2.5)),
    needSceptreNumber: 1 + ((lv - 1) % 5), needItemNumber: 2 + 2 * ((lv - 1) % 5),
    time: round(60 * 1.4 ** (lv - 1)), effect: effect * lv,
  })),
  secondAttrLv: levels(5, (lv) => ({ itemType: jewel, needNumber: 2 * lv, time: 600 * 3 ** (lv - 1), effect: 20 * lv })),
  [rows]: each(advantages, (n) => {
    const [itemType1, itemType2, itemType3] = [n, n + 1, n + 3].map((at) => itemArray[at % itemArray.length]);
    return { fixedBuff: buffTypes[n], itemType1, itemType2, itemType3 };
  }),
  slotUnlockCondition: slots([[1, 2], [7, 3], [9, 4]]),
  itemArray, buffTypes, attachBuffMinLv: 6, randomBuffPrice: 50, exchangeRate: 3,
  dailyLootControl: numbered('th', 10, () => 1000),
  [jewelLimit]: byRank(5, 1, (most) => most),
});
const raised = Object.keys(unitTypes);
write('kingSettings', {
  policyConfig: kingConfig({
    rows: 'policies', jewel: 'pearl', jewelLimit: 'PearlDailyLootControl', effect: 1,
    advantages: [
      'cnCiv', 'egyptCiv', 'arabicCiv', 'usCiv', 'greeceCiv', 'romaCiv', 'ukCiv', 'byzantineCiv', 'franceCiv',
      'germanyCiv', 'japanCiv', 'russiaCiv', 'spainCiv', 'indiaCiv', 'mongoliaCiv',
    ],
    itemArray: ['wood', 'cotton', 'stone', 'cereals', 'leather', 'spices'],
    buffTypes: [
      'moneyBuff', 'materialBuff', 'civResBuff', 'trainTSBuff', 'trainSpyTSBuff', 'trainMoneyBuff',
      'trainSpyMaterialBuff', 'evolveTimeBuff', 'civBuildingTimeBuff', 'militaryBuildingTimeBuff',
      'resourceBuildingTimeBuff', 'alchemyTimeBuff', 'spyMarchTimeBuff', 'civBuildingResBuff',
      'militaryBuildingResBuff', 'resourceBuildingResBuff',
    ],
  }),
  equipmentConfig: kingConfig({
    rows: 'equipments', jewel: 'obsidian', jewelLimit: 'ObsidianDailyLootControl', effect: 2,
    advantages: [
      'ancientDagger', 'fireTotem', 'billowTomahawk', 'evilSickle', 'holySword', 'mithrilHammer', 'knightCloak',
      'fanaticsArmor', 'icyRing', 'elfShield', 'marsBelt', 'goddessNecklace',
    ],
    itemArray: ['iron', 'copper', 'silver', 'sulfur', 'niter', 'meteorite'],
    buffTypes: [...raised.map((type) => `${type}Atk`), ...raised.map((type) => `${type}HP`)],
  }),
  policySlotPrice: 200,
  equipmentSlotPrice: 200,
  sceptreDownRatio: 2,
  sceptreUpRatio: 4,
  sceptreDailyControl: byRank(10, 0, (most) => each(qualities, () => most)),
  sceptreTotalMax: each(qualities, () => 1000),
  kingLootConfig: numbered('star', 5, (star) => ({
    maxLoot: 3, minValue: 50 * star, maxValue: 150 * star, ...each(qualities, (n) => [60, 25, 10, 4, 1][n]),
    minPearl: 0, maxPearl: star + 1, minObsidian: 0, maxObsidian: star + 1,
    minSceptre: 1, maxSceptre: star + 2, sceptreQuality: qualities.slice(0, star),
  })),
  dailyChestControl: {
    slotUnlockCondition: slots([[1, 3], [5, 4], [9, 5]]),
    shareChest: { openTime: 300 },
    matchChest: { openTime: 600 },
    campaignChest: { openTime: 600 },
    vipChest: { openTime: 900 },
    worldWarChest: { openTime: 1800 },
    specialChest: { openTime: 3600, lastSeconds: 10, maxClickPerSecond: 5, maxItemRound: 1, maxKingAdvantageRound: 1 },
  },
  // Gems for 100.
  shopControl: {
    gemAddon: Object.fromEntries(qualities.flatMap((quality, n) =>
      [[`kingItem${quality}`, 500 * 3 ** n], [`sceptre${quality}`, 1000 * 2 ** n]])),
  },
  betControl: { goldControl: numbered('', 10, (lv) => round(1000 * 1.5 ** (lv - 1))) },
  itemControlV2: palacePackages,
}, 2);

const found = circle();
if (found) {
  console.error(`Gems without end: ${found}.`);
  process.exitCode = 1;
}
