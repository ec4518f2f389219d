// What a king rules by, and what makes it better.
import { points } from './kit.mjs';
import { icons, log, stroke } from './icons.mjs';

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

export default { King: icons(Object.fromEntries(Object.entries(materials).map(([name, shapes]) => [`${name}K`, shapes]))) };
