// What a city learns: strategies, civilisations, and the skills of its spies.
import { picture, points } from './kit.mjs';
import { coin, gear, gem, icons, log, parchment, shield, star, stroke, sword, tower } from './icons.mjs';
import { arm, hand, hood, rod, soldier, turned, wheel } from './units.mjs';

const line = 'stroke="$black" stroke-width="4"';
const shape = (d, fill, more = '') => `<path d="${d}" fill="@${fill}" ${line} ${more}/>`;
const mark = (d, fill, width) => `<path d="${d}" fill="none" stroke="$${fill}" stroke-width="${width}"/>`;
const dot = (x, y, r, fill) => `<circle cx="${x}" cy="${y}" r="${r}" fill="@${fill}" ${line}/>`;
const box = (x, y, w, h, fill, r = 4) => `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${r}" fill="@${fill}" ${line}/>`;
const flame = (x, y, size) => `<g transform="translate(${x} ${y}) scale(${size})">${shape('M0 42C-40 40 -36 2 -16 -12Q-14 2 -6 4Q-12 -24 10 -44Q8 -22 24 -8C42 10 34 42 0 42Z', 'orange')}<path d="M0 36C-18 34 -18 14 -4 4Q-2 14 6 16Q8 10 6 4C22 16 18 36 0 36Z" fill="$gold+0.3"/></g>`;
const person = (x, y, size, fill) => `<g transform="translate(${x} ${y}) scale(${size})">${shape('M-16 34Q-18 2 0 2Q18 2 16 34Z', fill)}${dot(0, -10, 12, 'skin')}</g>`;

// --- Strategies: each on the ground of its element.
const grounds = { Water: 'blue', Fire: 'red', Wind: 'teal', Air: 'sky', Earth: 'leather' };
const strategies = {
  WaterBait: stroke('M72 22V66Q72 92 52 92Q36 92 36 74', 'steel', 8) + shape('M36 62L24 80H48Z', 'steel') + dot(72, 24, 8, 'steel') + shape('M74 62Q92 48 104 62Q92 78 74 62Z', 'orange'),
  WaterFlank: box(50, 44, 28, 34, 'stone') + stroke('M40 98Q18 62 44 32', 'white', 8) + stroke('M88 98Q110 62 84 32', 'white', 8) + shape('M36 42L56 36L42 20Z', 'white') + shape('M92 42L72 36L86 20Z', 'white'),
  FireHumanwave: person(38, 58, 0.9, 'gold') + person(90, 58, 0.9, 'gold') + person(64, 70, 1.1, 'orange'),
  FireStorm: flame(42, 74, 0.62) + flame(88, 74, 0.62) + flame(64, 62, 0.95),
  WindBlitz: shape('M74 16L34 70H58L48 112L96 52H70L88 16Z', 'gold'),
  WindMiss: person(74, 62, 1.2, 'white') + stroke('M22 44H44M16 62H40M22 80H44', 'white', 6),
  AirDeception: shape('M28 34Q64 20 100 34Q104 92 64 106Q24 92 28 34Z', 'white') + `<path d="M40 54Q50 44 58 56Q48 62 40 54ZM70 56Q78 44 88 54Q80 62 70 56Z" fill="$black"/>` + mark('M44 78Q64 96 84 78', 'black', 6),
  AirDistraction: shape('M64 22Q92 24 92 62Q92 80 104 88H24Q36 80 36 62Q36 24 64 22Z', 'gold') + dot(64, 98, 9, 'gold') + stroke('M18 40Q12 52 16 64M110 40Q116 52 112 64', 'white', 5),
  EarthAmbush: shape('M18 96Q10 66 32 62Q32 34 58 42Q84 28 92 56Q118 60 110 96Z', 'green') + `<ellipse cx="50" cy="74" rx="9" ry="7" fill="$white"/><ellipse cx="78" cy="74" rx="9" ry="7" fill="$white"/><circle cx="52" cy="74" r="4" fill="$black"/><circle cx="80" cy="74" r="4" fill="$black"/>`,
  EarthCover: [0, 1, 2].map((r) => [0, 1, 2].map((c) => box(22 + c * 28 - (r % 2) * 8, 78 - r * 18, 28, 18, 'stone', 2)).join('')).join('') + `<g transform="translate(54 44) scale(.5)">${shield('blue', '')}</g>`,
};

// --- Civilisations, from fire to nuclear power.
const book = (inside) => shape('M14 30Q40 18 64 32Q88 18 114 30V100Q88 90 64 102Q40 90 14 100Z', 'white') + mark('M64 32V102', 'black', 4) + inside;
const rails = shape('M46 12H82L112 118H16Z', 'stone') + [24, 44, 68, 96].map((y, n) => box(42 - n * 7, y, 44 + n * 14, 9, 'wood', 2)).join('') + stroke('M52 12L34 118M76 12L94 118', 'steel', 5);
const flask = (fill) => shape('M50 12H78V46L110 102Q114 116 100 116H28Q14 116 18 102L50 46Z', 'white') + `<path d="M38 78H90L104 104Q106 110 98 110H30Q22 110 24 104Z" fill="$${fill}"/>` + dot(56, 92, 6, fill) + dot(74, 98, 4, fill);
const civilizations = [
  log(36, 100) + log(92, 100) + flame(64, 56, 1.15),
  rod(40, 118, 74, 30, 'wood', 9) + shape('M58 20Q92 4 112 30Q108 66 80 70Q84 44 52 42Z', 'orange'),
  shape('M24 18H100Q110 60 100 112H24Q16 60 24 18Z', 'sand') + [36, 58, 80].map((y) => mark(`M38 ${y}L46 ${y + 8}L38 ${y + 14}M58 ${y}L66 ${y + 8}L58 ${y + 14}M78 ${y}L86 ${y + 8}L78 ${y + 14}`, 'bark', 5)).join(''),
  wheel(64, 64, 52),
  [0, 1, 2, 3].map((r) => [0, 1, 2].map((c) => box(12 + c * 36 - (r % 2) * 6, 90 - r * 24, 36, 24, r % 2 ? 'red' : 'orange', 2)).join('')).join(''),
  shape('M8 38H104Q104 58 82 62V78L98 100H34L50 78V62Q16 60 8 38Z', 'iron') + box(26, 100, 80, 16, 'bark') + turned(-30, 76, 26, box(-30, -4, 44, 8, 'wood') + box(10, -14, 22, 28, 'steel')),
  shape('M14 108L14 24L106 108Z', 'gold') + `<path d="M32 90V66L58 90Z" fill="$black"/>` + stroke('M96 16L72 74M96 16L116 74', 'steel', 7) + dot(96, 18, 9, 'steel'),
  coin(44, 82, 36, 'gold', tower('$bark')) + coin(84, 82, 32, 'steel', '') + coin(66, 44, 34, 'gold', tower('$bark')),
  shape('M24 44Q18 14 38 24Q64 14 90 24Q110 14 104 44Q116 112 64 116Q12 112 24 44Z', 'wood') + dot(46, 52, 18, 'white') + dot(82, 52, 18, 'white') + dot(46, 52, 6, 'dark') + dot(82, 52, 6, 'dark') + shape('M64 60L72 76H56Z', 'gold') + mark('M46 92Q52 98 58 92M70 92Q76 98 82 92', 'bark', 4),
  gear(),
  shape('M20 62H108Q106 108 80 112H48Q22 108 20 62Z', 'white') + rod(66, 78, 104, 16, 'wood', 11) + shape('M18 56H110V68H18Z', 'white') + shape('M36 56Q28 26 52 20Q60 42 44 56Z', 'green'),
  shape('M36 18L12 44L26 62L34 54V112H94V54L102 62L116 44L92 18Q64 42 36 18Z', 'steel') + [62, 78, 94].map((y, r) => [0, 1, 2, 3].map((c) => `<circle cx="${44 + c * 13 + (r % 2) * 3}" cy="${y}" r="6" fill="none" stroke="$iron" stroke-width="3.4"/>`).join('')).join(''),
  shape('M18 116V44H10V22H28V32H40V22H56V60H72V22H88V32H100V22H118V44H110V116Z', 'stone') + shape('M50 116V90Q50 76 64 76Q78 76 78 90V116Z', 'wood') + rod(64, 60, 64, 12, 'straw', 3) + shape('M66 12H98L88 24L98 36H66Z', 'red'),
  shield('green', turned(40, 64, 62, box(-5, -10, 10, 46, 'wood') + box(-20, -28, 40, 20, 'steel')) + turned(-40, 64, 62, box(-5, -10, 10, 46, 'wood') + shape('M-14 -28H14V-10L0 -2L-14 -10Z', 'steel'))),
  dot(64, 64, 54, 'gold') + dot(64, 64, 40, 'white') + shape('M64 26L76 64L64 102L52 64Z', 'red') + `<path d="M52 64H76L64 102Z" fill="$steel"/>` + dot(64, 64, 6, 'gold'),
  turned(-12, 58, 68, box(-34, -44, 68, 88, 'paper')) + turned(8, 72, 62, box(-34, -44, 68, 88, 'white') + mark('M-20 -22H20M-20 -6H20M-20 10H20M-20 26H6', 'stone', 5)),
  shape('M36 56V88Q64 104 92 88V56Z', 'blue') + shape('M64 22L120 50L64 78L8 50Z', 'blue+0.1') + stroke('M64 50L104 58V92', 'gold', 4) + dot(104, 98, 8, 'gold'),
  dot(58, 76, 40, 'iron') + box(66, 26, 24, 20, 'iron') + stroke('M80 26Q84 10 104 18', 'straw', 5) + `<polygon points="${points(108, 18, 16, 8, 7)}" fill="@orange" ${line}/>` + mark('M32 68Q36 50 52 46', 'white', 6),
  book(mark('M26 48Q40 42 54 50M26 66Q40 60 54 68M26 84Q40 78 54 86', 'stone', 5) + mark('M76 86L90 46L104 86M81 72H99', 'black', 7)),
  box(14, 14, 100, 96, 'slate', 8) + box(26, 26, 76, 72, 'steel', 6) + dot(64, 62, 22, 'gold') + stroke('M64 40V84M42 62H86', 'iron', 5) + box(24, 110, 18, 10, 'dark') + box(86, 110, 18, 10, 'dark'),
  stroke('M64 36V108M40 52H88M18 76Q24 108 64 110Q104 108 110 76', 'steel', 10) + dot(64, 24, 14, 'steel') + shape('M10 84L18 64L32 80ZM118 84L110 64L96 80Z', 'steel'),
  dot(64, 64, 34, 'orange') + `<ellipse cx="64" cy="64" rx="58" ry="16" transform="rotate(-20 64 64)" fill="none" stroke="$black" stroke-width="13"/><ellipse cx="64" cy="64" rx="58" ry="16" transform="rotate(-20 64 64)" fill="none" stroke="$gold" stroke-width="6"/>` + '<path d="M32 56A34 34 0 0 1 94 48L64 60Z" fill="$orange+0.1"/>' + star(24, 24, 12) + star(104, 104, 10),
  shape('M20 30H84L74 92Q52 104 30 92Z', 'iron') + shape('M20 30Q52 46 84 30Q52 18 20 30Z', 'orange') + stroke('M82 36Q104 40 102 84', 'orange', 10) + shape('M76 96H122L114 118H84Z', 'gold'),
  flask('green'),
  box(14, 74, 22, 40, 'blue') + box(46, 56, 22, 58, 'teal') + box(78, 38, 22, 76, 'green') + stroke('M14 54L44 34L62 40L98 12', 'red', 7) + shape('M86 6L112 4L106 28Z', 'red'),
  box(18, 52, 72, 50, 'iron', 20) + box(66, 24, 18, 32, 'dark') + dot(42, 76, 14, 'gold') + mark('M42 76L50 68', 'red', 4) + dot(92, 20, 13, 'white') + dot(108, 32, 11, 'white') + dot(76, 12, 9, 'white') + box(14, 102, 84, 14, 'red'),
  rails,
  shape('M64 8Q106 10 106 50Q106 68 88 82V92H40V82Q22 68 22 50Q22 10 64 8Z', 'gold+0.3') + mark('M50 84L44 52L56 62L64 50L72 62L84 52L78 84', 'orange', 5) + box(42, 92, 44, 10, 'steel') + box(46, 102, 36, 12, 'iron', 6),
  turned(-24, 64, 64, shape('M-54 -26H54V-12H10V12H54V26H-54V12H-10V-12H-54Z', 'steel') + mark('M-46 -20H46', 'white', 4)),
  rod(64, 118, 64, 14, 'wood', 9) + rod(26, 34, 102, 34, 'wood', 7) + rod(36, 56, 92, 56, 'wood', 7) + [[30, 26], [98, 26], [40, 48], [88, 48]].map(([x, y]) => dot(x, y, 6, 'sky')).join('') + mark('M4 34Q16 30 30 24M124 34Q112 30 98 24', 'black', 3.4),
  [-26, 0, 26].map((x) => box(64 + x - 13, 36, 26, 78, 'red', 6)).join('') + box(20, 58, 88, 14, 'dark') + box(20, 88, 88, 14, 'dark') + stroke('M64 36Q62 14 84 14', 'straw', 5) + `<polygon points="${points(92, 14, 14, 8, 6)}" fill="@orange" ${line}/>`,
  stroke('M88 42L108 8', 'steel', 5) + box(12, 40, 104, 72, 'wood', 12) + dot(44, 76, 24, 'straw') + mark('M28 70H60M26 80H62', 'wood', 4) + box(76, 54, 30, 16, 'gold') + dot(84, 90, 8, 'steel') + dot(102, 90, 8, 'steel'),
  shape('M10 112V56L38 74V56L66 74V56L94 74V18H114V112Z', 'slate') + [24, 50, 76].map((x) => box(x, 86, 16, 14, 'gold', 2)).join('') + dot(104, 8, 7, 'white'),
  turned(-28, 64, 64, shape('M-8 -6L-26 -50H-10L20 -8M-8 6L-26 50H-10L20 8', 'blue') + shape('M-50 -8L-58 -26H-46L-34 -9H34Q56 -6 56 0Q56 6 34 9H-34L-46 26H-58L-50 8Z', 'white') + dot(36, 0, 4, 'sky')),
  box(12, 18, 104, 70, 'iron', 8) + box(22, 28, 84, 50, 'sky', 4) + mark('M34 44L44 53L34 62M52 62H70', 'white', 6) + box(52, 88, 24, 12, 'steel') + box(28, 100, 72, 14, 'steel', 6),
  dot(64, 64, 54, 'pine') + `<path d="M64 64L96 26A50 50 0 0 1 113 58Z" fill="$green+0.4"/><circle cx="64" cy="64" r="34" fill="none" stroke="$green+0.3" stroke-width="3"/><circle cx="64" cy="64" r="16" fill="none" stroke="$green+0.3" stroke-width="3"/>` + mark('M64 64L96 26', 'white', 5) + dot(42, 44, 6, 'gold') + dot(80, 90, 5, 'gold'),
  [0, 60, 120].map((turn) => `<ellipse cx="64" cy="64" rx="56" ry="20" transform="rotate(${turn} 64 64)" fill="none" stroke="$black" stroke-width="12"/>`).join('') + [0, 60, 120].map((turn) => `<ellipse cx="64" cy="64" rx="56" ry="20" transform="rotate(${turn} 64 64)" fill="none" stroke="$sky" stroke-width="5"/>`).join('') + dot(64, 64, 13, 'red') + dot(120, 64, 7, 'gold') + dot(36, 16, 7, 'gold') + dot(36, 112, 7, 'gold'),
];

// --- Spies, and what they learn at each level of their house.
const skills = {
  SpyDisguise: shape('M14 42H114L106 54H22Z', 'dark') + shape('M34 42L40 10H88L94 42Z', 'dark+0.1') + dot(44, 70, 16, 'sky') + dot(84, 70, 16, 'sky') + stroke('M60 68H68', 'dark', 4) + shape('M64 92Q48 84 30 102Q50 112 64 100Q78 112 98 102Q80 84 64 92Z', 'bark'),
  SpyLockpick: shape('M36 60V40Q36 12 64 12Q92 12 92 40V60H78V42Q78 26 64 26Q50 26 50 42V60Z', 'steel') + box(24, 56, 80, 58, 'gold', 10) + dot(64, 80, 8, 'dark') + stroke('M64 84L110 104L120 94', 'iron', 5),
  SpyRope: stroke('M24 118Q60 104 40 82Q28 64 62 56', 'straw', 8) + stroke('M64 60V22M64 22Q40 20 36 46M64 22Q88 20 92 46M64 22Q70 14 84 16', 'steel', 8),
  SpyCipher: parchment(mark('M40 42L48 54H32ZM58 42H70V54H58ZM84 42V54M78 48H90M34 72H46M40 66V78M58 66L70 78M70 66L58 78M78 72Q84 62 90 72Q84 82 78 72', 'red', 4)),
  SpyPoison: shape('M52 12H76V40Q106 52 106 82Q106 116 64 116Q22 116 22 82Q22 52 52 40Z', 'white') + `<path d="M30 78H98Q100 110 64 110Q28 110 30 78Z" fill="$violet"/>` + box(50, 8, 28, 14, 'wood') + mark('M50 88H62L50 102H62M72 84H80L72 94H80', 'white', 4),
  SpyPigeon: shape('M10 66Q30 54 40 66Q52 40 84 44Q88 28 104 30L118 42L106 46Q108 86 70 92Q40 96 10 66Z', 'steel') + shape('M46 64Q60 12 92 10Q90 50 70 74Z', 'white') + dot(100, 40, 2, 'dark') + mark('M66 92L62 108M78 90L80 106', 'orange', 5) + box(50, 100, 24, 12, 'paper'),
  SpyForgery: turned(-8, 60, 66, box(-42, -48, 84, 96, 'paper') + mark('M-26 -26H26M-26 -10H26M-26 6H4', 'stone', 5)) + dot(86, 88, 22, 'red') + star(86, 88, 12, '$red+0.4'),
  SpySpyglass: turned(-32, 64, 64, box(-56, -12, 40, 24, 'gold') + box(-18, -16, 40, 32, 'leather') + box(20, -21, 36, 42, 'gold') + `<ellipse cx="56" cy="0" rx="7" ry="21" fill="@sky" ${line}/>`),
  SpyWiretap: stroke('M22 74Q20 16 64 16Q108 16 106 74', 'iron', 10) + box(10, 66, 26, 42, 'dark', 10) + box(92, 66, 26, 42, 'dark', 10) + stroke('M46 84V92M58 72V102M70 78V96M82 84V92', 'green', 5),
  SpySatellite: turned(-30, 64, 64, box(-60, -16, 38, 32, 'blue') + box(22, -16, 38, 32, 'blue') + mark('M-48 -12V12M-36 -12V12M34 -12V12M46 -12V12', 'sky', 3) + stroke('M-22 0H22', 'steel', 5) + box(-15, -20, 30, 40, 'gold') + shape('M-18 22Q0 44 18 22Z', 'white')),
};

const cloak = (fill) => `<path d="M40 62Q24 74 22 116H106Q104 74 88 62Q64 74 40 62Z" fill="@${fill}" ${line}/>`;
const fedora = (fill) => `<path d="M42 26Q42 4 56 8Q64 12 72 8Q86 4 86 26Z" fill="@${fill}" ${line}/><path d="M42 24H86" stroke="$black" stroke-width="7"/><path d="M22 30Q42 22 64 23Q86 22 106 30Q88 40 64 37Q40 40 22 30Z" fill="@${fill}" ${line}/>`;
const spies = {
  MedievalSpy: soldier({
    coat: 'bark', legs: 'dark', hat: `${hood('violet')}<path d="M43 46Q64 40 85 46Q84 62 64 64Q44 62 43 46Z" fill="@violet-0.2" ${line}/>`, back: cloak('violet'),
    front: `${arm('M46 70L36 86', 'bark')}${arm('M82 70L96 80', 'bark')}${turned(20, 100, 70, `<path d="M0 -34L6 -22V2H-6V-22Z" fill="@steel" ${line}/><rect x="-12" y="2" width="24" height="6" rx="3" fill="@gold" ${line}/>`)}${hand(36, 89)}${hand(98, 82)}`,
  }),
  Spy: soldier({
    coat: 'straw', legs: 'bark', hat: fedora('leather'), chest: '<path d="M50 60L64 80L78 60" fill="$white" stroke="$black" stroke-width="3"/>',
    front: `<path d="M42 62L52 58L60 84L46 80ZM86 62L76 58L68 84L82 80Z" fill="@straw-0.1" ${line}/>${arm('M46 72L34 90', 'straw')}${arm('M82 72L94 88', 'straw')}${hand(34, 92)}<rect x="82" y="92" width="34" height="24" rx="4" fill="@bark" ${line}/>${hand(97, 90)}`,
  }),
  ModernSpy: soldier({
    coat: 'dark', legs: 'dark', chest: '<path d="M54 60L64 82L74 60Z" fill="$white"/><path d="M61 62H67L69 84L64 90L59 84Z" fill="$red"/>',
    hat: `<path d="M40 38Q36 12 64 12Q92 12 88 38Q80 24 64 25Q48 24 40 38Z" fill="@bark" ${line}/><path d="M42 38H86V42Q84 52 74 50Q66 48 64 42Q62 48 54 50Q44 52 42 42Z" fill="$black"/><path d="M47 41L54 41M70 41L77 41" stroke="$sky" stroke-width="2.6"/>`,
    front: `${arm('M46 70L36 88', 'dark')}${arm('M82 70L98 66L90 48', 'dark')}${hand(36, 91)}${hand(89, 46)}`,
  }),
};

const onElement = (name, shapes) => {
  const ground = grounds[Object.keys(grounds).find((element) => name.startsWith(element))];
  return `<rect x="5" y="5" width="118" height="118" rx="26" fill="@${ground}" ${line}/><g transform="translate(64 64) scale(.86) translate(-64 -64)">${shapes}</g>`;
};
export default {
  Strategies: icons(Object.fromEntries(Object.entries(strategies).map(([name, shapes]) => [name, onElement(name, shapes)]))),
  Civilizations: icons(Object.fromEntries(civilizations.map((shapes, n) => [`civilization${n + 1}`, shapes]))),
  Spies: {
    ...icons(skills),
    ...Object.fromEntries(Object.entries(spies).map(([name, shapes]) =>
      [name, picture(192, 192, `<g transform="translate(96 96) scale(1.34) translate(-64 -59)">${shapes}</g>`, { line: 3, shine: 0 })])),
  },
};
