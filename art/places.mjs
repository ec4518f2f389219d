// What stands on the real-time map, and the marks of what goes on there.
import { battlement, block, bush, cone, crate, cylinder, dome, fir, flag, gable, hip, knob, onLeft, onRight, onScreen, pane, panes, plot, tent } from './blocks.mjs';
import { icons, sword } from './icons.mjs';
import { points } from './kit.mjs';

const line = 'stroke="$black" stroke-width="4"';
const roofs = ['red', 'orange', 'blue', 'teal'];

const house = (x, y, size, h, roof, wall = 'white') => [
  block(x, y, size, size, 0, h, wall), hip(x, y, size, size, h, size * 0.75, roof, { over: 3 }),
  onLeft(x + size * 0.34, y + size, h * 0.3, pane(size * 0.3, h * 0.5, 'sand')), onRight(x + size, y + size * 0.66, h * 0.3, pane(size * 0.3, h * 0.5, 'sand')),
];
const tower = (x, y, size, h, roof) => [
  block(x, y, size, size, 0, h, 'stone', 3), battlement(x, y, size, size, h, 'stone', 6),
  roof ? hip(x + 3, y + 3, size - 6, size - 6, h + 3, 30, roof, { over: 2 }) : '',
];

// The larger a city, the more stands there; from the back to the front.
const cities = [
  [house(-34, -14, 30, 20, 'red'), house(8, -34, 30, 20, 'orange'), bush(-30, 34), house(6, 8, 32, 22, 'blue'), fir(44, 20, 0.7)],
  [house(-42, -42, 30, 22, 'teal'), house(4, -44, 32, 26, 'red'), house(-44, 4, 32, 26, 'orange'), house(6, 6, 36, 28, 'blue'), bush(40, 46)],
  [tower(-18, -44, 26, 70, 'red'), house(14, -42, 32, 30, 'orange'), house(-46, -8, 34, 30, 'teal'), house(-2, 2, 40, 32, 'blue'), house(-46, 30, 16, 14, 'red'), bush(44, 36)],
  [tower(-46, -46, 26, 76, 'blue'), house(-14, -46, 32, 42, 'red'), tower(22, -46, 24, 64, 'blue'), house(-46, -12, 32, 38, 'orange'), block(-8, -8, 36, 36, 0, 46, 'white', 2),
    dome(10, 10, 17, 46, 'teal'), knob(10, 10, 72), house(-44, 24, 24, 18, 'red'), house(24, 24, 24, 18, 'orange')],
  [tower(-46, -46, 26, 92, 'red'), block(-14, -46, 28, 28, 0, 84, 'sky', 5), hip(-14, -46, 28, 28, 84, 40, 'blue'), tower(22, -46, 26, 78, 'red'), house(-46, -12, 28, 48, 'orange'),
    block(-12, -12, 40, 40, 0, 60, 'white', 3), onLeft(-6, 28, 14, panes(3, 11, 7, 16)), onRight(28, 26, 14, panes(3, 11, 7, 16)), hip(-12, -12, 40, 40, 60, 44, 'gold'), flag(8, 8, 100, 24, 'red'),
    house(-46, 24, 26, 22, 'teal'), house(24, 28, 22, 20, 'blue'), bush(4, 46, 0.8)],
];

const throne = plot('#b9a2d8',
  block(-48, -48, 96, 96, 0, 10, 'stone', 1), block(-38, -38, 76, 76, 10, 10, 'white', 1),
  cylinder(-30, -30, 6, 20, 66, 'gold'), cylinder(30, -30, 6, 20, 66, 'gold'), cylinder(-30, 30, 6, 20, 50, 'gold'),
  block(-24, -24, 44, 14, 20, 86, 'gold', 0), onLeft(-17, -10, 50, '<path d="M0 0V-46Q15 -62 30 -46V0Z" fill="@red" stroke="$black" stroke-width="2.600"/>'),
  block(-24, -10, 10, 32, 20, 34, 'gold'), block(-14, -10, 24, 32, 20, 18, 'red'), block(10, -10, 10, 32, 20, 34, 'gold'),
  onScreen(-2, -17, 106, `<g transform="translate(0 -2) scale(.44) translate(-64 -96)"><path d="M22 94L12 38L40 60L64 20L88 60L116 38L106 94Z" fill="@gold" ${line}/><circle cx="12" cy="36" r="9" fill="@red" ${line}/><circle cx="64" cy="19" r="10" fill="@red" ${line}/><circle cx="116" cy="36" r="9" fill="@red" ${line}/></g>`),
  cylinder(36, 30, 6, 10, 40, 'gold'));

const rally = plot('#c9a86a',
  tent(-40, -40, 50, 74, 'red'), tent(2, -6, 40, 56, 'blue'), crate(-42, 26, 14), flag(-40, 10, 0, 96, 'gold', 1.7),
  onScreen(-14, 32, 0, `<path d="M-16 2L16 -6M-16 -6L16 2" stroke="$black" stroke-width="9"/><path d="M-16 2L16 -6M-16 -6L16 2" stroke="$wood" stroke-width="5"/><path d="M0 -40Q16 -22 10 -6Q0 2 -10 -6Q-14 -20 0 -40Z" fill="@orange" stroke="$black" stroke-width="2.600"/><path d="M0 -22Q7 -12 4 -6Q0 -3 -4 -6Q-7 -12 0 -22Z" fill="$sand"/>`));

// A missile seen from above, pointing upwards.
const missile = (body, tip, fin, wide = 16, length = 1) => `<path d="M${64 - wide} 88L${64 - wide * 2} 110H${64 + wide * 2}L${64 + wide} 88Z" fill="@${fin}" ${line}/><path d="M54 108H74L64 126Z" fill="@gold" ${line}/>
<path d="M64 ${8 / length}Q${64 + wide} 28 ${64 + wide} 52V108H${64 - wide}V52Q${64 - wide} 28 64 ${8 / length}Z" fill="@${body}" ${line}/><path d="M64 ${8 / length}Q${64 + wide} 26 ${64 + wide} 46H${64 - wide}Q${64 - wide} 26 64 ${8 / length}Z" fill="@${tip}" ${line}/>`;

export default {
  Map: {
    ...Object.fromEntries(cities.map((city, i) => [`city${i + 1}`, plot(i < 2 ? '#a9bf6a' : '#c2ab82', city)])),
    throne, rally,
    ...icons({
      fight: sword(45) + sword(-45),
      Missil_01: missile('white', 'red', 'red'), Missil_02: missile('steel', 'blue', 'blue', 14), Missil_03: missile('green', 'gold', 'pine', 18),
      Missil_04: missile('orange', 'white', 'red', 15), Missil_05: missile('violet', 'pink', 'violet', 17), Missil_06: missile('iron', 'red', 'slate', 20),
    }),
    dome: `<svg xmlns="http://www.w3.org/2000/svg" width="192" height="192" viewBox="0 0 192 192"><defs><radialGradient id="glass" cx=".5" cy=".55" r=".5">
<stop offset=".5" stop-color="#fff" stop-opacity=".06"/><stop offset=".86" stop-color="#fff" stop-opacity=".42"/><stop offset="1" stop-color="#fff" stop-opacity=".85"/></radialGradient></defs>
<circle cx="96" cy="96" r="90" fill="url(#glass)" stroke="#fff" stroke-opacity=".95" stroke-width="4"/><path d="M34 78Q46 36 88 24Q58 46 48 84Q40 92 34 78Z" fill="#fff" fill-opacity=".75"/></svg>`,
    // The flag of no nation.
    neutral: `<svg xmlns="http://www.w3.org/2000/svg" width="96" height="64" viewBox="0 0 96 64"><rect x="2" y="2" width="92" height="60" rx="9" fill="#d8cba8" stroke="#2a1c14" stroke-width="4"/>
<path d="M8 18Q8 8 18 8H78Q88 8 88 18" fill="none" stroke="#fff" stroke-opacity=".6" stroke-width="4"/><polygon points="${points(48, 33, 17, 5, 8)}" fill="#fbf5e6" stroke="#8d7c58" stroke-width="3"/></svg>`,
  },
};
