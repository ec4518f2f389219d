// What a king rules by, and what makes it better.
import { points } from './kit.mjs';
import { gem, icons, log, shield, star, stroke, sword } from './icons.mjs';
import { turned } from './units.mjs';

const line = 'stroke="$black" stroke-width="4"';
const shape = (d, fill, more = '') => `<path d="${d}" fill="@${fill}" ${line} ${more}/>`;
const mark = (d, fill, width) => `<path d="${d}" fill="none" stroke="$${fill}" stroke-width="${width}"/>`;
const dot = (x, y, r, fill) => `<circle cx="${x}" cy="${y}" r="${r}" fill="@${fill}" ${line}/>`;
const box = (x, y, w, h, fill, r = 4) => `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${r}" fill="@${fill}" ${line}/>`;

const ingot = (x, y, fill) => shape(`M${x} ${y + 30}L${x + 9} ${y}H${x + 45}L${x + 54} ${y + 30}Z`, fill) +
  `<path d="M${x + 11} ${y + 4}H${x + 43}L${x + 46} ${y + 12}H${x + 8}Z" fill="$${fill}+0.55"/>`;
const crystal = (x, y, turn, height, fill) => `<g transform="translate(${x} ${y}) rotate(${turn})">` +
  shape(`M-13 0V${-height}L0 ${-height - 18}L13 ${-height}V0Z`, fill) + `<path d="M-9 -3V${2 - height}L0 ${-height - 12}V-3Z" fill="$${fill}+0.5"/></g>`;
const grain = (x, y, turn) => `<ellipse cx="${x}" cy="${y}" rx="8" ry="14" transform="rotate(${turn} ${x} ${y})" fill="@gold" ${line}/>`;
const ear = (turn) => `<g transform="rotate(${turn} 64 116)">${stroke('M64 112V42', 'straw', 4)}` +
  `${[66, 50, 34].map((y) => grain(54, y, -24) + grain(74, y, 24)).join('')}${grain(64, 18, 0)}</g>`;

const materials = {
  wood: `<g transform="translate(64 66) scale(1.3) translate(-64 -74)">${log(42, 92)}${log(86, 92)}${log(64, 54)}</g>` + shape('M88 24Q92 6 114 8Q112 28 88 24Z', 'green'),
  cotton: stroke('M64 118V84', 'wood', 7) + shape('M20 76Q40 70 64 92Q88 70 108 76Q98 104 64 104Q30 104 20 76Z', 'wood') +
    dot(42, 62, 24, 'white') + dot(86, 62, 24, 'white') + dot(64, 36, 25, 'white') + `<circle cx="64" cy="62" r="25" fill="$white"/>` + mark('M56 70Q64 78 74 68M34 56Q36 48 44 46M56 30Q60 22 70 24', 'stone', 4),
  stone: box(8, 70, 56, 42, 'stone') + box(64, 70, 56, 42, 'stone') + box(36, 26, 56, 44, 'stone') + mark('M46 38H60M18 84H34M92 98H108M76 82H86', 'slate', 4),
  cereals: ear(-24) + ear(24) + ear(0) + shape('M46 92H82V106H46Z', 'red'),
  leather: shape('M44 14Q64 24 84 14L94 8L104 26L96 36Q92 62 98 84L118 100L106 118L84 106Q64 98 44 106L22 118L10 100L30 84Q36 62 32 36L24 26L34 8Z', 'leather') +
    `<path d="M46 28Q64 36 82 28L86 40Q82 62 87 84L80 94Q64 88 48 94L41 84Q46 62 42 40Z" fill="none" stroke="$straw" stroke-width="3.5" stroke-dasharray="8 7"/>`,
  spices: shape('M18 70Q40 14 64 12Q88 14 110 70Z', 'orange') + `<path d="M30 66Q46 26 62 20Q54 44 56 66Z" fill="$red"/>` + dot(84, 50, 5, 'red') + dot(72, 34, 4, 'red') +
    shape('M6 66H122Q118 116 64 118Q10 116 6 66Z', 'blue') + mark('M20 84Q64 98 108 84', 'white', 5),
  iron: ingot(8, 78, 'iron') + ingot(66, 78, 'iron') + ingot(37, 44, 'iron'),
  copper: `<ellipse cx="64" cy="92" rx="54" ry="22" fill="@orange-0.2" ${line}/>` + [76, 60, 44].map((y) => `<ellipse cx="64" cy="${y}" rx="54" ry="22" fill="@orange-0.1" ${line}/>`).join('') +
    `<ellipse cx="64" cy="42" rx="28" ry="10" fill="$dark" ${line}/>` + mark('M18 40Q30 28 50 26', 'orange+0.6', 5),
  silver: ingot(8, 82, 'steel') + ingot(66, 82, 'steel') + ingot(37, 48, 'steel') + `<polygon points="${points(92, 30, 22, 4, 7)}" fill="$white" ${line}/><polygon points="${points(30, 42, 14, 4, 5)}" fill="$white" ${line}/>`,
  sulfur: crystal(38, 104, -30, 34, 'gold') + crystal(92, 104, 30, 30, 'gold') + crystal(64, 106, 0, 62, 'gold') + shape('M8 100Q36 88 64 98Q92 88 120 100L108 118H20Z', 'straw'),
  niter: shape('M20 58Q10 120 34 118H94Q118 120 108 58Z', 'leather') + shape('M18 60Q34 18 64 20Q94 18 110 60Q64 74 18 60Z', 'white') + mark('M40 46L48 38M60 36H70M76 50L86 44M52 56H62', 'sky', 5) +
    shape('M14 56Q64 78 114 56L110 72Q64 90 18 72Z', 'straw'),
  meteorite: shape('M120 8Q104 40 96 74L58 34Q92 24 120 8Z', 'orange') + shape('M100 26L86 66L64 42Z', 'gold', 'stroke-opacity="0"') +
    shape('M12 78L22 48L50 34L82 48L94 78L76 108L44 118L20 104Z', 'slate-0.25') + dot(40, 66, 9, 'iron') + dot(66, 86, 12, 'iron') + dot(36, 94, 5, 'iron') + mark('M54 44L70 52', 'steel', 5),
};

// --- Policies: each by what its name tells.
const policies = {
  cnCiv: dot(64, 66, 52, 'gold') + `<circle cx="64" cy="66" r="42" fill="none" stroke="$gold-0.4" stroke-width="4"/>` + box(46, 48, 36, 36, 'red-0.3', 2) + mark('M64 30V40M64 92V102M28 66H38M90 66H100', 'bark', 7),
  egyptCiv: dot(100, 26, 16, 'orange') + shape('M60 18L120 112H6Z', 'sand') + `<path d="M60 20L117 110H74Z" fill="$sand-0.28"/>` + mark('M50 38H70M38 58H70M26 80H73M14 100H74', 'bark', 3),
  arabicCiv: shape('M20 70Q18 42 64 24Q110 42 108 70Z', 'teal') + mark('M40 68Q40 46 62 32M88 68Q88 46 66 32', 'white', 4) + stroke('M64 24V14', 'gold', 4) + `<path d="M72 2A10 10 0 1 0 74 16A8 8 0 1 1 72 2Z" fill="$gold" stroke="$black" stroke-width="3"/>` +
    box(14, 70, 100, 44, 'white') + shape('M50 114V92Q50 80 64 76Q78 80 78 92V114Z', 'teal-0.4') + shape('M24 104V92Q32 80 40 92V104ZM88 104V92Q96 80 104 92V104Z', 'gold'),
  usCiv: shape('M64 8Q86 20 112 18Q116 88 64 120Q12 88 16 18Q42 20 64 8Z', 'white') + [34, 58, 82].map((x) => `<path d="M${x - 4} 50H${x + 12}V${x === 58 ? 112 : 98}H${x - 4}Z" fill="$red"/>`).join('') +
    shape('M64 8Q86 20 112 18Q113 36 110 50H18Q15 36 16 18Q42 20 64 8Z', 'blue') + star(38, 36, 10, '@white') + star(64, 33, 12, '@white') + star(90, 36, 10, '@white'),
  greeceCiv: shape('M24 14L46 28Q64 22 82 28L104 14Q112 54 104 86Q92 118 64 120Q36 118 24 86Q16 54 24 14Z', 'leather') + shape('M40 74Q64 64 88 74Q86 110 64 112Q42 110 40 74Z', 'straw') +
    dot(44, 50, 18, 'white') + dot(84, 50, 18, 'white') + '<circle cx="46" cy="50" r="8" fill="$black"/><circle cx="82" cy="50" r="8" fill="$black"/>' + shape('M56 62H72L64 80Z', 'orange') + mark('M50 90H58M70 90H78M56 100H72', 'leather', 4),
  romaCiv: stroke('M64 16V122', 'wood', 7) + stroke('M22 38H106', 'gold', 6) + shape('M28 40H100V96L82 88L64 98L46 88L28 96Z', 'red') + star(64, 66, 20) +
    shape('M64 24Q40 28 24 8Q48 14 58 8Q64 2 70 8Q80 14 104 8Q88 28 64 24Z', 'gold'),
  ukCiv: shape('M64 2L90 36H38Z', 'pine') + box(40, 34, 48, 38, 'straw') + dot(64, 53, 15, 'white') + mark('M64 53V42M64 53L71 57', 'black', 3.5) + box(46, 72, 36, 44, 'straw') + mark('M55 80V108M64 80V108M73 80V108', 'bark', 3.5) + box(34, 108, 60, 12, 'stone'),
  byzantineCiv: box(20, 10, 88, 108, 'violet', 8) + `<rect x="30" y="20" width="68" height="88" rx="4" fill="none" stroke="$gold" stroke-width="5"/>` + shape('M64 36L76 64L64 92L52 64Z', 'gold') + shape('M36 64L64 52L92 64L64 76Z', 'gold') + gem(64, 62, 13, 'red') +
    [[36, 26], [92, 26], [36, 102], [92, 102]].map(([x, y]) => dot(x, y, 5, 'sky')).join(''),
  franceCiv: shape('M59 8H69L76 62L102 118H80Q64 86 48 118H26L52 62Z', 'iron') + box(44, 58, 40, 10, 'steel', 2) + box(34, 84, 60, 9, 'steel', 2) + stroke('M64 2V12', 'steel', 3) + mark('M60 28L68 40M68 28L60 40M57 46L71 56M71 46L57 56', 'steel', 3),
  germanyCiv: shape('M36 62H46V54H58V62H70V54H82V62H92V116H36Z', 'stone') + box(12, 48, 32, 70, 'stone-0.1', 3) + box(84, 48, 32, 70, 'stone-0.1', 3) + shape('M28 12L48 50H8ZM100 12L120 50H80Z', 'slate') +
    shape('M50 116V94Q50 80 64 78Q78 80 78 94V116Z', 'wood') + mark('M28 66V78M100 66V78', 'dark', 6) + stroke('M64 54V24', 'wood', 3) + shape('M66 22H90L82 30L90 38H66Z', 'gold'),
  japanCiv: shape('M4 18Q64 32 124 18L118 38Q64 46 10 38Z', 'red') + box(24, 58, 80, 11, 'red', 2) + shape('M28 40H42L40 118H22Z', 'red') + shape('M100 40H86L88 118H106Z', 'red') + box(57, 40, 14, 20, 'dark', 2) + box(16, 110, 30, 10, 'dark', 2) + box(82, 110, 30, 10, 'dark', 2),
  russiaCiv: stroke('M64 4V18M57 9H71', 'gold', 3) + shape('M64 14Q68 30 92 44Q112 62 94 82H34Q16 62 36 44Q60 30 64 14Z', 'sky') + mark('M64 22Q46 46 50 80M64 22Q82 46 78 80', 'white', 7) + box(38, 80, 52, 38, 'white') + shape('M46 112V98Q52 88 58 98V112ZM70 112V98Q76 88 82 98V112Z', 'red'),
  spainCiv: stroke('M60 10V92M94 34V92M28 40V92', 'wood', 4) + shape('M38 20Q84 24 84 74Q62 68 38 74Q50 46 38 20Z', 'white') + mark('M62 34V62M48 48H76', 'red', 8) + shape('M86 44Q112 48 112 78H86Q92 60 86 44Z', 'paper') + shape('M30 44Q10 58 8 80H30Z', 'paper') +
    shape('M4 84H124L104 114H26Z', 'wood') + mark('M16 98H110', 'gold', 4) + shape('M60 8L84 4L60 20Z', 'red'),
  indiaCiv: shape('M64 12Q66 22 82 32Q100 46 90 62H38Q28 46 46 32Q62 22 64 12Z', 'white') + box(30, 60, 68, 52, 'white') + shape('M50 112V86Q50 74 64 68Q78 74 78 86V112Z', 'sky') + stroke('M14 38V112M114 38V112', 'white', 8) + dot(14, 32, 8, 'gold') + dot(114, 32, 8, 'gold') + box(4, 108, 120, 12, 'sand', 2),
  mongoliaCiv: shape('M12 62H116V112H12Z', 'white') + shape('M4 66Q26 28 64 20Q102 28 124 66Z', 'paper') + shape('M50 24Q64 12 78 24Z', 'wood') + mark('M36 62Q46 36 62 24M92 62Q82 36 66 24', 'red', 5) + mark('M14 76H48M80 76H114', 'blue', 7) + box(48, 68, 32, 46, 'red', 3) + mark('M64 74V110', 'gold', 3),
};

const pieces = {
  ancientDagger: turned(40, 64, 64, shape('M-12 14L-8 -40L0 -62L8 -40L12 14Z', 'teal+0.3') + mark('M0 -48V10', 'teal-0.3', 4) + box(-26, 12, 52, 12, 'bark', 6) + box(-8, 24, 16, 26, 'leather') + dot(0, 56, 9, 'orange')),
  fireTotem: shape('M64 0Q92 20 88 38Q84 52 64 52Q44 52 40 38Q40 26 52 18Q52 26 58 28Q54 14 64 0Z', 'orange') + `<path d="M64 26Q76 36 72 46Q56 48 56 40Q58 32 64 26Z" fill="$gold+0.4"/>` + box(34, 50, 60, 70, 'wood', 8) + shape('M34 62L10 54V76L34 82ZM94 62L118 54V76L94 82Z', 'red') +
    dot(50, 70, 8, 'white') + dot(78, 70, 8, 'white') + '<circle cx="50" cy="71" r="3.5" fill="$black"/><circle cx="78" cy="71" r="3.5" fill="$black"/>' + box(46, 90, 36, 18, 'dark', 3) + mark('M52 92V98M61 92V98M70 92V98M77 92V98', 'white', 5),
  billowTomahawk: turned(30, 64, 64, box(-6, -56, 12, 114, 'wood', 5) + shape('M4 -50Q30 -56 48 -40Q58 -20 48 4Q30 -14 4 -14Z', 'blue') + mark('M16 -38Q24 -44 30 -36Q36 -28 44 -34M14 -26Q24 -30 30 -22Q36 -16 46 -20', 'white', 4) + shape('M-4 -46L-24 -32L-4 -20Z', 'steel') + mark('M-4 22H4M-4 32H4M-4 42H4', 'straw', 4)),
  evilSickle: shape('M34 84Q14 20 74 8Q112 6 122 50Q102 26 76 32Q50 40 56 76Z', 'violet') + mark('M42 72Q30 28 76 18Q96 14 108 28', 'violet+0.6', 4) + turned(28, 40, 98, box(-9, -22, 18, 48, 'bark', 6) + mark('M-6 -8H6M-6 4H6M-6 16H6', 'red', 4)) + dot(48, 78, 9, 'red'),
  holySword: `<polygon points="${points(64, 46, 56, 12, 34)}" fill="$gold+0.5" stroke="$gold" stroke-width="3"/>` + sword(0),
  mithrilHammer: turned(-32, 62, 74, box(-8, -24, 16, 84, 'leather', 6) + box(-40, -56, 80, 42, 'sky+0.45', 8) + box(-48, -50, 14, 30, 'steel', 4) + box(34, -50, 14, 30, 'steel', 4) + mark('M-24 -36L-12 -46L0 -36L12 -46L24 -36', 'blue', 5)),
  knightCloak: shape('M42 18Q64 32 86 18Q112 56 116 112Q98 122 88 110Q76 122 64 112Q52 122 40 110Q30 122 12 112Q16 56 42 18Z', 'red') + mark('M46 40Q38 76 40 104M64 44V106M82 40Q90 76 88 104', 'red-0.4', 5) + shape('M36 14Q64 40 92 14L96 28Q64 52 32 28Z', 'white') + dot(64, 38, 9, 'gold'),
  fanaticsArmor: shape('M36 14Q50 30 64 30Q78 30 92 14L112 24Q106 50 102 62Q108 100 64 118Q20 100 26 62Q22 50 16 24Z', 'iron') + mark('M64 32V114M32 62Q48 74 62 68M96 62Q80 74 66 68M34 84Q64 98 94 84', 'black', 4) + shape('M16 24L4 8L30 14ZM112 24L124 8L98 14Z', 'red') + star(64, 54, 14, '@red'),
  icyRing: `<circle cx="64" cy="80" r="34" fill="none" stroke="$black" stroke-width="22"/><circle cx="64" cy="80" r="34" fill="none" stroke="$sky" stroke-width="14"/><path d="M36 72Q40 56 54 50" fill="none" stroke="$white" stroke-width="5"/>` + gem(64, 32, 28, 'sky'),
  elfShield: shield('green', shape('M64 34Q92 52 64 96Q36 52 64 34Z', 'gold') + mark('M64 44V88M64 62L74 54M64 62L54 54M64 74L73 66M64 74L55 66', 'pine', 3.5)),
  marsBelt: shape('M4 46Q64 66 124 46V82Q64 102 4 82Z', 'leather') + mark('M10 56Q64 74 118 56M10 74Q64 92 118 74', 'straw', 3.5) + box(36, 40, 56, 56, 'gold', 10) + box(46, 50, 36, 36, 'red', 6) + star(64, 69, 15),
  goddessNecklace: `<path d="M18 12Q18 74 64 80Q110 74 110 12" fill="none" stroke="$black" stroke-width="14"/><path d="M18 12Q18 74 64 80Q110 74 110 12" fill="none" stroke="$gold" stroke-width="6"/>` +
    [[22, 38], [36, 62], [92, 62], [106, 38]].map(([x, y]) => dot(x, y, 9, 'white')).join('') + gem(64, 94, 28, 'pink'),
};

export default {
  King: icons({ ...Object.fromEntries(Object.entries(materials).map(([name, shapes]) => [`${name}K`, shapes])), ...policies, ...pieces }),
};
