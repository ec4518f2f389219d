// What the city stands on, what grows there, and the marks of building.
import { colour, picture, points } from './kit.mjs';

const line = 'stroke="$black" stroke-width="4"';

// The same numbers for every drawing.
function dice(seed) {
  return (from, to) => {
    seed = (seed * 48271) % 2147483647;
    return from + (to - from) * (seed / 2147483647);
  };
}

const leafy = (x, y, size, green) => `<g transform="translate(${x} ${y}) scale(${size})"><path d="M-6 0V-24H6V0Z" fill="$bark" stroke="$black" stroke-width="4"/>
<path d="M-34 -20Q-50 -44 -30 -56Q-30 -82 -4 -84Q24 -90 32 -62Q52 -50 36 -24Q20 -8 0 -16Q-20 -8 -34 -20Z" fill="$${green}" stroke="$black" stroke-width="4"/>
<path d="M-24 -48Q-22 -72 0 -74Q10 -75 17 -70Q-4 -66 -10 -50Q-17 -56 -24 -48Z" fill="$${green}+0.25"/><path d="M-30 -22Q-10 -30 4 -24Q22 -26 37 -40Q38 -28 30 -21Q16 -10 0 -18Q-18 -10 -30 -22Z" fill="$${green}-0.2"/></g>`;
const fir = (x, y, size, green) => `<g transform="translate(${x} ${y}) scale(${size})"><path d="M-6 0V-20H6V0Z" fill="$bark" stroke="$black" stroke-width="4"/>
<path d="M0 -104L24 -66H14L34 -40H22L42 -12Q0 2 -42 -12L-22 -40H-34L-14 -66H-24Z" fill="$${green}" stroke="$black" stroke-width="4"/><path d="M0 -98L-18 -69H-8L-26 -43H-14L-32 -17Q-20 -12 -12 -11Q-4 -50 0 -98Z" fill="$${green}+0.2"/></g>`;

// A meadow with a wood around it, seen from above; `grass` gives its colours.
function meadow(width, height, grass, wood) {
  const roll = dice(11), shapes = [];
  const blob = (x, y, w, fill) => {
    const count = 9, edge = Array.from({ length: count }, (_, i) => {
      const angle = (i / count) * 2 * Math.PI, reach = roll(0.7, 1.15);
      return [x + Math.cos(angle) * w * reach, y + Math.sin(angle) * w * 0.5 * reach];
    });
    const middle = (a, b) => `${((a[0] + b[0]) / 2).toFixed()} ${((a[1] + b[1]) / 2).toFixed()}`;
    shapes.push(`<path fill="${fill}" d="M${middle(edge.at(-1), edge[0])}${edge.map((point, i) =>
      `Q${point.map((value) => value.toFixed()).join(' ')} ${middle(point, edge[(i + 1) % count])}`).join('')}Z"/>`);
  };
  for (let i = 0; i < 26; ++i) blob(roll(0, width), roll(0, height), roll(90, 220), colour(grass, i % 2 ? 0.09 : -0.07));
  for (let i = 0; i < 14; ++i) blob(roll(100, width - 100), roll(100, height - 100), roll(26, 60), colour('#b9a468', 0.05));
  for (let i = 0; i < 150; ++i) {
    const x = roll(40, width - 40), y = roll(60, height - 30), kind = roll(0, 10);
    shapes.push(kind < 7 ? `<path d="M${x - 7} ${y - 7}L${x - 2} ${y}L${x} ${y - 11}L${x + 3} ${y}L${x + 8} ${y - 7}" fill="none" stroke="${colour(grass, -0.3)}" stroke-width="3"/>`
      : kind < 9 ? [[0, 0], [9, 5], [-6, 7]].map(([dx, dy]) => `<circle cx="${x + dx}" cy="${y + dy}" r="3" fill="${kind < 8 ? '#fff4d6' : '#f6cf5a'}"/>`).join('')
        : `<ellipse cx="${x}" cy="${y}" rx="9" ry="6" fill="#a9a498" stroke="#6f6a5e" stroke-width="2.5"/><path d="M${x - 5} ${y - 2}Q${x - 1} ${y - 5} ${x + 4} ${y - 3}" stroke="#cfcabd" stroke-width="2.5" fill="none"/>`);
  }
  const trees = [];
  for (let x = -10; x < width + 40; x += roll(44, 66)) trees.push([x, roll(20, 46)], [x + 20, height + roll(52, 74)]);
  for (let y = 60; y < height + 20; y += roll(42, 60)) trees.push([roll(-14, 8), y], [width - roll(-14, 8), y + 20]);
  trees.sort((a, b) => a[1] - b[1]).forEach(([x, y], i) => shapes.push((i % 3 ? leafy : fir)(x, y, roll(0.75, 1), i % 2 ? wood : colour(wood, -0.12))));
  return picture(width, height, '', { under: `<rect width="${width}" height="${height}" fill="${grass}"/>${shapes.join('')}` });
}

const small = (shapes, size = 128) => picture(size, size, shapes, { line: 4, shine: 0 });

// Jagged rings of flame or light, the brightest inside.
const burst = (rings) => picture(256, 256, rings.map((fill, i) =>
  `<polygon points="${points(128, 128, 116 - i * 27, 14 - i * 2, 78 - i * 21, -90 + i * 11)}" fill="@${fill}" ${i ? '' : line}/>`).join(''), { line: 4, shine: 0 });

// Seen from above, and pointing upwards.
const strikePlane = picture(256, 256, `<path d="M128 150L20 178Q12 156 24 144L112 92H144L232 144Q244 156 236 178Z" fill="@slate" ${line}/>
<path d="M112 214L84 234Q80 222 88 214L118 190H138L168 214Q176 222 172 234L144 214Z" fill="@slate" ${line}/>
<path d="M128 12Q148 44 146 108Q146 190 134 236H122Q110 190 110 108Q108 44 128 12Z" fill="@steel" ${line}/>
<path d="M128 56Q138 68 136 92H120Q118 68 128 56Z" fill="@sky" ${line}/>
${[46, 210].map((x) => `<circle cx="${x}" cy="157" r="11" fill="$white"/><circle cx="${x}" cy="157" r="6" fill="$red"/>`).join('')}`, { line: 4, shine: 0 });
const strikeMissile = small(`<path d="M50 84L34 108H94L78 84Z" fill="@red" ${line}/><path d="M54 108H74L64 126Z" fill="@gold" ${line}/>
<path d="M64 6Q82 26 80 48V108H48V48Q46 26 64 6Z" fill="@white" ${line}/><path d="M64 6Q80 24 80 44H48Q48 24 64 6Z" fill="@red" ${line}/>`);

export default {
  Effects: {
    redBlast: burst(['red', 'orange', 'gold', 'white']), greenAura: burst(['pine', 'green', '#a8dc62', 'white']),
    strikePlane, strikeMissile,
  },
  City: {
    ground: meadow(1440, 960, '#93ad5c', '#5f8f45'),
    bgGreen: meadow(1440, 960, '#6da454', '#3d7d4c'),
    tree1: small(leafy(64, 118, 1.2, '#5f9a45')),
    tree2: small(fir(64, 118, 1.05, '#3c8058')),
    tree3: small(leafy(38, 106, 0.72, '#7da548') + leafy(80, 118, 0.88, '#5f9a45')),
    footprint: `<svg xmlns="http://www.w3.org/2000/svg" width="32" height="48" viewBox="0 0 32 48"><path d="M16 3Q27 4 26 17Q25 25 22 29H10Q6 22 6 15Q7 4 16 3ZM11 33H21Q23 44 16 45Q9 44 11 33Z" fill="#4a3620"/></svg>`,
    // At a building site: the hammer strikes, and dust flies.
    Building: small(`<g transform="translate(66 66) scale(.84) rotate(-35) translate(-64 -64)"><rect x="56" y="40" width="16" height="82" rx="7" fill="@wood" ${line}/><path d="M30 12H88Q106 14 112 34Q98 30 88 42H30Z" fill="@steel" ${line}/><rect x="20" y="8" width="18" height="38" rx="5" fill="@iron" ${line}/></g>`),
    Falldown: small(`${[[30, 84, 20], [98, 86, 19], [64, 92, 26], [48, 66, 18], [82, 64, 16]].map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="@#e2d3b4"/>`).join('')}
<rect x="22" y="34" width="22" height="14" rx="3" transform="rotate(-25 33 41)" fill="@red" ${line}/><rect x="84" y="24" width="22" height="14" rx="3" transform="rotate(30 95 31)" fill="@red" ${line}/><polygon points="${points(62, 26, 12, 4, 5)}" fill="@gold" ${line}/>`),
  },
};
