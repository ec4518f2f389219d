// What the inventory holds: scrolls, spells, items. A scroll is a parchment with the unit that it makes stronger and
// the sign of what it raises, both by the server's tables.
import { readFileSync } from 'node:fs';
import { picture, points } from './kit.mjs';
import { gem, goods, icons, parchment, shield, star, stroke } from './icons.mjs';
import { drawings as units } from './units.mjs';

const line = 'stroke="$black" stroke-width="4"';
const small = (shape, x, y, size) => `<g transform="translate(${x} ${y}) scale(${size}) translate(-64 -64)">${shape}</g>`;
const table = (name) => Object.values(JSON.parse(readFileSync(new URL(`../server/data/${name}.json`, import.meta.url), 'utf8')));

const burst = (fill, corners = 9) => `<polygon points="${points(64, 64, 58, corners, 32)}" fill="@${fill}" ${line}/>`;
const flame = (fill, core) => `<path d="M66 6Q106 40 104 78Q100 118 64 120Q28 118 24 80Q26 58 42 44Q44 60 54 62Q50 30 66 6Z" fill="@${fill}" ${line}/><path d="M64 62Q84 82 80 98Q76 112 64 112Q50 112 48 96Q50 82 64 62Z" fill="$${core}"/>`;
const target = `<circle cx="64" cy="64" r="54" fill="@white" ${line}/><circle cx="64" cy="64" r="38" fill="$red"/><circle cx="64" cy="64" r="23" fill="$white"/><circle cx="64" cy="64" r="10" fill="$red"/>`;
const wing = `<path d="M12 96Q8 30 72 12Q118 8 120 18Q112 34 92 38Q108 42 104 50Q92 62 74 60Q88 68 82 76Q66 86 50 80Q36 112 12 96Z" fill="@white" ${line}/><path d="M24 92Q36 52 84 26M46 76Q60 70 70 72M58 54Q76 52 90 48" fill="none" stroke="$steel-0.2" stroke-width="5"/>`;

const signs = {
  atk: goods.IconDamage,
  health: goods.IconHitpoint,
  atkAccuracy: target,
  armor: shield('blue', ''),
  miss: wing,
  atkSplash: burst('orange') + `<circle cx="64" cy="64" r="20" fill="$gold+0.4"/>`,
  atkCriticalOdd: star(64, 68, 60, '@red') + stroke('M64 40V72M64 88V89', 'white', 9),
  rage: flame('red', 'gold'),
};

const scrolls = {};
for (const row of [...table('Scrolls'), ...table('CompoundScrolls')]) {
  const raised = Object.keys(signs).find((attribute) => row[attribute]);
  if (!raised) continue;
  scrolls[row.scrollName] = parchment(small(units[row.unlockUnit], 60, 62, 0.62)) + small(signs[raised], 97, 92, 0.4);
}

// --- Spells: a disc of glowing stone with its sign.
const rune = (fill, sign) => `<circle cx="64" cy="64" r="58" fill="@dark" ${line}/><circle cx="64" cy="64" r="47" fill="@${fill}" ${line}/>${sign}`;
const moon = '<path d="M78 28Q44 30 42 64Q44 98 78 100Q56 88 56 64Q56 40 78 28Z" fill="$straw+0.4"/>';
const sun = `<polygon points="${points(64, 64, 40, 12, 26)}" fill="$gold"/><circle cx="64" cy="64" r="20" fill="$gold+0.5"/>`;
const within = (sign, size = 0.56) => small(sign, 64, 64, size);
const downwards = (sign) => `${small(sign, 56, 58, 0.5)}${stroke('M92 62V92M82 84L92 96L102 84', 'red', 6)}`;
const skull = '<path d="M36 60Q36 32 64 32Q92 32 92 60Q92 74 82 80V96H46V80Q36 74 36 60Z" fill="$white"/><circle cx="52" cy="62" r="9" fill="$black"/><circle cx="76" cy="62" r="9" fill="$black"/><path d="M56 84V96M64 84V96M72 84V96" stroke="$black" stroke-width="3.5"/>';
const clouds = '<path d="M34 74Q24 74 26 62Q28 52 40 54Q44 38 62 40Q76 40 80 52Q98 50 100 64Q100 76 88 76Z" fill="$white"/>' + stroke('M36 90H92', 'white', 5);
const spells = {
  DarkPower: rune('violet-0.4', moon + `<path d="M88 44L92 54L102 58L92 62L88 72L84 62L74 58L84 54Z" fill="$white"/>`),
  ApolloPower: rune('sky', sun),
  GoldenEra: rune('gold-0.3', within(goods.icon_money)),
  EarthShake: rune('bark', stroke('M24 76L44 64L54 84L66 50L78 78L88 66L104 72', 'orange', 7)),
  IntrepidAssault: rune('red', within(signs.atkCriticalOdd)),
  AgileRage: rune('orange', stroke('M36 40L60 64L36 88M62 40L86 64L62 88', 'white', 9)),
  BattleTrance: rune('teal', within(target)),
  WarofGod: rune('red-0.2', within(goods.IconDamage, 0.62)),
  FanaticsArmor: rune('steel-0.3', within(shield('gold', ''), 0.6)),
  WinterComing: rune('blue', stroke('M64 28V100M33 46L95 82M95 46L33 82', 'white', 7)),
  FogofWar: rune('slate', clouds),
  PrimalRoar: rune('pine', downwards(goods.IconDamage)),
  ShadowofFear: rune('violet-0.3', downwards(shield('slate', ''))),
  LunaBlessing: rune('blue-0.45', moon + small(goods.IconDamage, 82, 70, 0.36)),
  SonofSun: rune('orange-0.15', sun + small(goods.IconDamage, 64, 64, 0.34)),
  VengefulSpirit: rune('teal-0.35', stroke('M88 46Q60 26 42 52Q32 78 58 90Q80 96 90 78M78 72L91 76L96 62', 'white', 7)),
  RequiemofSouls: rune('dark+0.15', skull),
};

// --- Items
const log = (y, fill) => `<rect x="12" y="${y}" width="104" height="26" rx="12" fill="@${fill}" ${line}/><circle cx="104" cy="${y + 13}" r="8" fill="@straw+0.2" ${line}/>`;
const items = {
  gooseFeather: `<path d="M104 10Q118 52 82 84Q62 102 40 98Q24 74 50 44Q72 18 104 10Z" fill="@white" ${line}/><path d="M92 26Q58 62 18 118" fill="none" stroke="$straw-0.2" stroke-width="6"/><path d="M84 58L66 58M72 76L54 76M80 34L78 44" stroke="$steel" stroke-width="4"/>`,
  yewWood: `<g transform="rotate(-24 64 64)">${log(28, 'red-0.25')}${log(70, 'red-0.15')}</g><path d="M18 30Q30 8 52 20Q42 38 18 30Z" fill="@pine" ${line}/>`,
  ironOre: `<path d="M10 96L22 58L48 42L66 18L98 30L118 72L108 108H22Z" fill="@slate" ${line}/><path d="M48 42L60 70L38 96M66 18L84 56L60 70M84 56L112 76" fill="none" stroke="$black" stroke-opacity=".4" stroke-width="4"/><path d="M70 78L92 70L98 90L78 98ZM32 64L46 58L48 74L34 80Z" fill="@orange-0.2" ${line}/>`,
  leatherStrip: `<path d="M30 14H54V82Q54 96 66 96Q78 96 78 82V40H102V84Q102 120 66 120Q30 120 30 84Z" fill="@leather" ${line}/><path d="M42 20V84Q42 108 66 108Q90 108 90 84V46" fill="none" stroke="$straw" stroke-width="3.5" stroke-dasharray="8 8"/>`,
  horseshoe: `<path d="M22 112Q6 14 64 12Q122 14 106 112H80Q96 40 64 40Q32 40 48 112Z" fill="@steel" ${line}/>${[[27, 84], [27, 56], [42, 32], [86, 32], [101, 56], [101, 84]].map(([x, y]) => `<circle cx="${x}" cy="${y}" r="4.5" fill="$black"/>`).join('')}`,
  oats: `<path d="M64 120V30" stroke="$black" stroke-width="11"/><path d="M64 120V30" stroke="$straw-0.2" stroke-width="5"/>${[[44, 92, -36], [84, 92, 36], [42, 66, -36], [86, 66, 36], [44, 40, -30], [84, 40, 30], [64, 20, 0]].map(([x, y, turn]) => `<ellipse cx="${x}" cy="${y}" rx="12" ry="19" transform="rotate(${turn} ${x} ${y})" fill="@gold" ${line}/>`).join('')}`,
  hempRope: `<circle cx="64" cy="64" r="52" fill="@straw" ${line}/><circle cx="64" cy="64" r="36" fill="none" stroke="$bark" stroke-width="4"/><circle cx="64" cy="64" r="20" fill="$bark" ${line}/>${Array.from({ length: 12 }, (_, n) => `<path d="M62 13Q72 20 66 28M64 30Q72 36 66 43" fill="none" stroke="$bark" stroke-width="3.5" transform="rotate(${n * 30} 64 64)"/>`).join('')}<path d="M100 100L120 116" stroke="$black" stroke-width="18"/><path d="M100 100L120 116" stroke="$straw" stroke-width="10"/>`,
  stoneBall: `<circle cx="64" cy="66" r="52" fill="@stone" ${line}/><path d="M30 52Q38 30 58 26" fill="none" stroke="#fff" stroke-width="7" stroke-opacity=".7"/><path d="M78 44L88 56L80 70M50 84L66 92L62 104" fill="none" stroke="$slate" stroke-width="5"/>`,
  silk: `<path d="M16 38Q64 14 112 38V92Q64 116 16 92Z" fill="@pink" ${line}/><path d="M16 56Q64 32 112 56M16 74Q64 50 112 74" fill="none" stroke="$pink+0.5" stroke-width="5"/><rect x="6" y="28" width="18" height="74" rx="8" fill="@wood" ${line}/><rect x="104" y="28" width="18" height="74" rx="8" fill="@wood" ${line}/>`,
  lampOil: `<path d="M50 22H78V44Q108 60 108 88Q106 118 64 118Q22 118 20 88Q20 60 50 44Z" fill="@leather" ${line}/><path d="M34 82Q64 70 94 82Q92 104 64 104Q36 104 34 82Z" fill="@gold"/><rect x="44" y="8" width="40" height="18" rx="6" fill="@bark" ${line}/><path d="M64 74Q74 86 64 96Q54 86 64 74Z" fill="$orange"/>`,
  tar: `<path d="M22 28H106L98 112Q64 124 30 112Z" fill="@wood" ${line}/><path d="M25 54Q64 66 103 54M28 88Q64 100 100 88" fill="none" stroke="$iron" stroke-width="8"/><ellipse cx="64" cy="28" rx="43" ry="14" fill="$black" ${line}/><path d="M40 30Q38 58 46 72Q56 74 54 34Z" fill="$black"/><path d="M44 24Q60 18 74 22" fill="none" stroke="$slate" stroke-width="5"/>`,
  oakPlank: `<g transform="rotate(-20 64 64)"><path d="M4 34H124V58H4ZM4 70H124V94H4Z" fill="@straw-0.15" ${line}/><path d="M14 46H70M84 48H114M14 82H48M62 84H112" stroke="$wood" stroke-width="4"/><circle cx="14" cy="40" r="3" fill="$black"/><circle cx="114" cy="88" r="3" fill="$black"/></g>`,
  illusion: `<g transform="rotate(-9 64 64)"><rect x="22" y="6" width="84" height="116" rx="10" fill="@violet-0.35" ${line}/><rect x="31" y="15" width="66" height="98" rx="6" fill="none" stroke="$gold" stroke-width="4"/><path d="M44 98Q40 44 64 40Q88 44 84 98L74 88L64 98L54 88Z" fill="$white"/><circle cx="57" cy="62" r="5" fill="$black"/><circle cx="71" cy="62" r="5" fill="$black"/></g>`,
  pearlK: `<path d="M10 76Q14 30 64 26Q114 30 118 76Q64 104 10 76Z" fill="@pink+0.3" ${line}/><path d="M64 30V84M40 34L48 82M88 34L80 82" stroke="$pink" stroke-width="4"/><path d="M10 78Q64 104 118 78Q110 116 64 118Q18 116 10 78Z" fill="@straw" ${line}/><circle cx="64" cy="74" r="22" fill="@white" ${line}/><circle cx="57" cy="67" r="6" fill="#fff"/>`,
  obsidianK: `<path d="M20 92L36 40L70 10L104 44L112 90L76 120L38 116Z" fill="@violet-0.75" ${line}/><path d="M70 10L62 60L36 40M62 60L104 44M62 60L76 120M62 60L20 92" fill="none" stroke="$violet" stroke-width="4"/><path d="M70 22L82 44L66 50Z" fill="$violet+0.4"/>`,
  VIPPoints: `${star(64, 64, 60, '@violet')}${gem(64, 68, 26, 'gold')}`,
};

export default { Scrolls: icons(scrolls), Spells: icons(spells), Items: icons(items) };
