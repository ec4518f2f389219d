// The emblems of brotherhoods: a sign on a field, told apart by shape, colour and sign also at 28.
import { icons, shield, star } from './icons.mjs';
import { points } from './kit.mjs';

const line = 'stroke="$black" stroke-width="4"';

const small = (sign, y) => `<g transform="translate(64 ${y}) scale(.86) translate(-64 -64)">${sign}</g>`;

const round = (fill, sign) => `<circle cx="64" cy="64" r="56" fill="@gold" ${line}/><circle cx="64" cy="64" r="45" fill="@${fill}" ${line}/>${sign}`;
const banner = (fill, sign) => `<path d="M14 8H114V118L64 100L14 118Z" fill="@gold" ${line}/><path d="M25 19H103V102L64 88L25 102Z" fill="@${fill}" ${line}/>${small(sign, 54)}`;
const stone = (fill, sign) => `<polygon points="${points(64, 64, 62, 8, 0, 22.5)}" fill="@gold" ${line}/><polygon points="${points(64, 64, 50, 8, 0, 22.5)}" fill="@${fill}" ${line}/>${sign}`;

// A line with the dark edge that all signs have.
const drawn = (d, fill, width) => `<path d="${d}" fill="none" stroke="$black" stroke-width="${width + 7}"/><path d="${d}" fill="none" stroke="$${fill}" stroke-width="${width}"/>`;
const solid = (d, fill) => `<path d="${d}" fill="@${fill}" ${line}/>`;
const turned = (count, shape) => Array.from({ length: count }, (_, n) => `<g transform="rotate(${(n * 360) / count} 64 64)">${shape}</g>`).join('');

const signs = {
  gate: solid('M34 92V40H44V48H54V40H74V48H84V40H94V92H78V74Q78 60 64 60Q50 60 50 74V92Z', 'white'),
  lantern: drawn('M54 38Q54 26 64 26Q74 26 74 38', 'dark', 5) + solid('M46 38H82L88 48H40Z', 'gold') + solid('M44 48H84L80 86H48Z', 'white') + solid('M64 54Q76 68 70 78Q64 84 58 78Q52 68 64 54Z', 'orange') + solid('M42 86H86V96H42Z', 'gold'),
  crane: drawn('M60 84V100M70 84V100', 'orange', 4) + solid('M42 36L24 40L42 46Q52 52 46 62Q38 82 60 88Q84 90 102 66Q82 70 72 60Q64 56 60 46Q56 30 42 36Z', 'white') + '<circle cx="45" cy="41" r="3.5" fill="$black"/>',
  tree: solid('M57 70H71V100H57Z', 'wood') + solid('M64 26Q82 26 84 42Q98 46 94 62Q90 78 74 76H54Q38 78 34 62Q30 46 44 42Q46 26 64 26Z', 'green+0.25'),
  sun: turned(8, solid('M57 42L64 24L71 42Z', 'gold')) + `<circle cx="64" cy="64" r="20" fill="@gold" ${line}/>`,
  moon: solid('M76 30Q42 32 40 64Q42 96 76 98Q58 84 58 64Q58 44 76 30Z', 'white') + star(80, 62, 14),
  anchor: drawn('M64 46V94M48 54H80M36 74Q40 94 64 94Q88 94 92 74', 'white', 8) + `<circle cx="64" cy="38" r="10" fill="none" stroke="$black" stroke-width="13"/><circle cx="64" cy="38" r="10" fill="none" stroke="$white" stroke-width="6"/>`,
  swords: [45, -45].map((turn) => `<g transform="rotate(${turn} 64 64)">${solid('M64 20L71 30V78H57V30Z', 'steel')}${solid('M46 78H82V86H46Z', 'gold')}${solid('M59 86H69V104H59Z', 'bark')}</g>`).join(''),
  crown: solid('M38 88L30 46L48 60L64 36L80 60L98 46L90 88Z', 'gold') + '<circle cx="64" cy="75" r="6" fill="$red"/><circle cx="48" cy="76" r="4" fill="$sky"/><circle cx="80" cy="76" r="4" fill="$sky"/>',
  star: star(64, 66, 36),
  flame: solid('M66 24Q96 54 88 78Q82 98 64 98Q46 98 40 80Q36 62 50 48Q52 58 58 60Q56 40 66 24Z', 'orange') + '<path d="M64 62Q78 76 74 86Q64 96 54 86Q52 76 64 62Z" fill="$gold+0.3"/>',
  mountain: solid('M24 92L52 42L66 62L76 50L104 92Z', 'stone') + '<path d="M52 42L62 57L52 62L42 59Z" fill="$white"/>',
  wave: drawn('M30 52Q41 40 52 52T74 52T96 52M30 76Q41 64 52 76T74 76T96 76', 'white', 9),
  key: drawn('M64 60V98M64 80H78M64 94H78', 'gold', 8) + '<circle cx="64" cy="44" r="14" fill="none" stroke="$black" stroke-width="16"/><circle cx="64" cy="44" r="14" fill="none" stroke="$gold" stroke-width="9"/>',
  axe: solid('M59 28H69V102H59Z', 'wood') + solid('M69 36Q90 26 96 34Q102 54 94 70Q86 64 69 62ZM59 36Q38 26 32 34Q26 54 34 70Q42 64 59 62Z', 'steel'),
  fish: solid('M28 64Q52 34 82 60L100 46V82L82 68Q52 94 28 64Z', 'white') + '<circle cx="45" cy="61" r="4" fill="$black"/><path d="M60 54Q66 64 60 74" fill="none" stroke="$black" stroke-width="4"/>',
  heart: solid('M64 98Q26 70 32 46Q42 30 56 38Q62 42 64 48Q66 42 72 38Q86 30 96 46Q102 70 64 98Z', 'white'),
  lightning: solid('M74 24L40 70H60L52 104L90 56H68Z', 'gold'),
  clover: drawn('M64 64Q66 90 78 100', 'white', 6) + turned(4, solid('M64 62Q46 50 50 38Q56 30 64 38Q72 30 78 38Q82 50 64 62Z', 'white')),
  wolf: solid('M36 30L54 44H74L92 30L94 64L78 84L64 98L50 84L34 64Z', 'steel') + '<path d="M44 58L56 64L46 67ZM84 58L72 64L82 67Z" fill="$black"/><path d="M57 84H71L64 93Z" fill="$black"/>',
  hand: solid('M46 98V74L34 62Q36 52 48 60V38Q52 32 56 38V32Q61 26 66 32V36Q71 30 76 37V44Q81 40 84 46V78L78 98Z', 'white'),
  wheel: turned(4, drawn('M64 34V94', 'wood+0.2', 5)) + '<circle cx="64" cy="64" r="30" fill="none" stroke="$black" stroke-width="16"/><circle cx="64" cy="64" r="30" fill="none" stroke="$wood+0.2" stroke-width="9"/>' + `<circle cx="64" cy="64" r="9" fill="@gold" ${line}/>`,
};

const crest = (fill, sign) => shield(fill, small(sign, 62));

const emblems = [
  crest('blue', signs.gate), banner('violet', signs.lantern), round('red', signs.crane), stone('sky', signs.tree),
  round('blue', signs.sun), crest('dark', signs.moon), banner('teal', signs.anchor), crest('red', signs.swords),
  banner('red', signs.crown), stone('violet', signs.star), round('dark', signs.flame), crest('sky', signs.mountain),
  stone('blue', signs.wave), crest('pine', signs.key), banner('orange', signs.axe), round('teal', signs.fish),
  stone('pink', signs.heart), banner('slate', signs.lightning), round('green', signs.clover), stone('bark', signs.wolf),
  crest('orange', signs.hand), round('paper', signs.wheel),
];

export default { Emblems: icons(Object.fromEntries(emblems.map((shape, n) => [`bro${n + 1}`, shape]))) };
