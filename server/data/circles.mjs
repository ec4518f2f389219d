// Looks for a circle: a way from gems to more gems that can be gone again and again. tables.mjs calls it.
//
// What comes once, as quests do, or a few times a day, as chests do, is no circle; nor are battles, which cost troops.
import { readFileSync } from 'node:fs';

const read = (name) => JSON.parse(readFileSync(new URL(`${name}.json`, import.meta.url)));

// All that can be traded at a level of the palace: [what is done, what it takes, how much of it, what it brings]. What
// it takes besides stands with a minus. Numbers without a name are those of the game's rules.
function trades(palaceLv) {
  const settings = read('gameSettings'), { constControl, shopControl, broControl, itemControl, itemControlV2 } = settings;
  const { betControl: { goldControl } } = read('kingSettings');
  const buildings = read('Buildings'), palace = buildings.Palace[`lv${palaceLv}`];

  // Of all buildings of a kind, as high as the palace lets them be.
  const highest = (kind, field) =>
    Math.max(...Object.values(buildings[kind]).filter((row) => row.unlockPalaceLv <= palaceLv).map((row) => row[field]));
  const sum = (kind, field) => palace[`max${kind}`] * highest(kind, field);
  const inGems = (amount, good) => {
    const [exponent, times] = ['EXPONENT', 'TIMES'].map((part) => constControl[`SHOP_RES_${good.toUpperCase()}_${part}`] / 100);
    return Math.max(1, Math.round(times * amount ** exponent));
  };

  const stores = {
    money: 50000 + sum('Treasury', 'maxMoney'), material: 50000 + sum('Warehouse', 'maxMaterial'),
    timeSand: palace.maxTimeSand, civilizationRes: highest('EvolutionLab', 'maxCivRes'),
  };
  const refills = Object.entries(stores).map(([good, most]) => [`refill of ${good}`, 'gem', inGems(most, good), { [good]: most }]);

  const boosts = [['DoubleGold', 'money', 'Bank'], ['DoubleMaterial', 'material', 'Factory']].map(([boost, good, maker]) => {
    const { gemPrice, palaceRatio, time } = itemControlV2[boost];
    return [boost, 'gem', gemPrice * Math.max(1, (palaceLv * palaceRatio) / 100), { [good]: (time / 60) * sum(maker, 'auto') }];
  });
  const spell = ['spell for time sand', 'gem', 100, { timeSand: 4 * 3600 * 2 * palace.auto }];

  // A brotherhood adds a fifth to what is won.
  const won = (worth, sandPrice, finds) => ({
    money: 0.36 * worth, material: 0.48 * worth, civilizationRes: 0.018 * worth, timeSand: (0.18 * worth) / sandPrice,
    scroll: finds / 2, item: finds / 2,
  });
  const gemBet = settings.betControl.gemControl[palaceLv], goldBet = goldControl[palaceLv];
  const bets = [
    ['bet of gems', 'gem', gemBet, won(0.3 * 1.5 * (gemBet * 33.3) ** 1.43, 3.3, 0.7)],
    ['ten bets of gems', 'gem', 9 * gemBet, won(2.5 * (gemBet * 33.3) ** 1.43, 3.3, 9)],
    ['bet of gold', 'money', goldBet, won(0.5 * goldBet, 6.8, 0.5)],
    ['ten bets of gold', 'money', 9 * goldBet, won(3 * goldBet, 6.8, 7)],
  ];

  const boxes = Object.entries(itemControl).filter(([, { type, inShop }]) => type === 'treasureBox' && inShop)
    .map(([box, { gemPrice }]) => [box, 'gem', Math.max(1, gemPrice / palaceLv), { scroll: 5, item: 5 }]);

  // Scrolls of the best unit that the barracks can have by then.
  const { unlockUnit } = Object.values(buildings.Barrack).findLast((row) => row.unlockPalaceLv <= palaceLv);
  const ofUnit = (table) => Object.values(read(table)).find((row) => row.unlockUnit === unlockUnit);
  const scroll = ofUnit('Scrolls'), compound = ofUnit('CompoundScrolls');
  const missing = (copies, items) => inGems(copies * scroll.money + 2 * items * settings.itemGemRatio * palaceLv, 'money');
  const scrolls = [
    ...[[1, 1], [3, 3], [10, 6], [30, 10], [100, 15]].map(([copies, items]) =>
      ['material for a scroll', 'gem', missing(copies, items), { scroll: copies, item: 2 * items }]),
    ['compound scroll', 'money', compound.money, { compoundScroll: 1, scroll: -2, timeSand: -compound.timeSand }],
    ['sale', 'scroll', 1, { money: (settings.scrollSellRatio / 100) * scroll.money }],
    ['sale', 'compoundScroll', 1, { money: (settings.scrollSellRatio / 100) * compound.money }],
    ['sale', 'item', 1, { money: settings.itemSellBase * palaceLv }],
  ];

  const { moneyMulti, materialMulti, timeSandMulti, civResMulti, scrollMulti, itemMulti, donationPerCoin } = broControl;
  const donations = Object.entries({
    money: moneyMulti, material: materialMulti, timeSand: timeSandMulti, civilizationRes: civResMulti,
    scroll: scrollMulti, compoundScroll: scrollMulti, item: itemMulti,
  }).map(([good, worth]) => ['donation', good, donationPerCoin, { broCoin: worth }]);
  const coins = [['arena', 'arenaCoin'], ['brotherhood', 'broCoin']].flatMap(([shop, coin]) =>
    Object.values(shopControl[shop]).map(({ goodType, amount, price }) => ['goods for coins', coin, price, { [goodType]: amount }]));

  return [...refills, ...boosts, spell, ...bets, ...boxes, ...scrolls, ...donations, ...coins];
}

// The best that leads from gems to gems: how many come back for one, and on what way.
function best(palaceLv) {
  const all = trades(palaceLv);
  // How many gems one of each good can become, and by which trade. Every round looks one trade farther.
  let worth = { gem: { gems: 1 } };
  const value = ([, , paid, brings]) =>
    Object.entries(brings).reduce((sum, [good, amount]) => sum + amount * (worth[good]?.gems ?? 0), 0) / paid;
  for (let round = 0; round < 100; round++) {
    const next = { gem: { gems: 1 } };
    for (const trade of all) {
      const [, good] = trade, gems = value(trade);
      if (good !== 'gem' && gems > (next[good]?.gems ?? 0)) next[good] = { gems, trade };
    }
    worth = next;
  }
  const first = all.filter(([, good]) => good === 'gem').reduce((one, other) => (value(other) > value(one) ? other : one));
  const way = [];
  for (let trade = first; trade && !way.includes(trade[0]);) {
    const [what, , , brings] = trade;
    way.push(what);
    const [good] = Object.entries(brings).reduce((one, other) =>
      (other[1] * (worth[other[0]]?.gems ?? 0) > one[1] * (worth[one[0]]?.gems ?? 0) ? other : one));
    trade = worth[good]?.trade;
  }
  return { gems: first[2], back: first[2] * value(first), way: way.join(', ') };
}

// The worst of all levels of the palace; undefined: there is none.
export function circle() {
  const ways = Array.from({ length: 10 }, (_, n) => ({ palaceLv: n + 1, ...best(n + 1) }));
  const { palaceLv, gems, back, way } = ways.reduce((one, other) => (other.back / other.gems > one.back / one.gems ? other : one));
  if (back <= gems) return undefined;
  return `${gems} gems become ${Math.floor(back)} at level ${palaceLv} of the palace: ${way}`;
}
