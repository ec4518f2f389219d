// The land of the real-time map, seen from above: 74° N to 56° S. Its outlines are Natural Earth's.
import { createRequire } from 'node:module';
import { colour, picture, points } from './kit.mjs';

const width = 4096, height = 2048, north = 74, south = -56;
const at = (longitude, latitude) => [
  ((longitude + 180) / 360) * width, ((north - latitude) / (north - south)) * height,
];

// The same numbers for every drawing.
let seed = 77;
function roll(from, to) {
  seed = (seed * 48271) % 2147483647;
  return from + (to - from) * (seed / 2147483647);
}

// --- Outlines

function outlines() {
  const { arcs, transform, objects } = createRequire(import.meta.url)('world-atlas/countries-50m.json');
  const { scale, translate } = transform;
  const lines = arcs.map((arc) => {
    let x = 0, y = 0;
    return arc.map(([dx, dy]) => at((x += dx) * scale[0] + translate[0], (y += dy) * scale[1] + translate[1]));
  });
  const path = (line) => {
    let last = [1e9, 1e9], text = '';
    line.forEach((point, i) => {
      // Countries are cut where the world's edges meet: there is no coast.
      const step = Math.abs(point[0] - last[0]), isCut = i && (step > width / 2 || (step < 0.1 && Math.min(point[0], width - point[0]) < 0.1));
      if (i && !isCut && i < line.length - 1 && Math.hypot(point[0] - last[0], point[1] - last[1]) < 1.2) return;
      text += `${text && !isCut ? 'L' : 'M'}${point.map((value) => value.toFixed(1)).join(' ')}`;
      last = point;
    });
    return text;
  };
  const isSeen = (ring) => {
    const area = ring.reduce((sum, [x, y], i) => sum + x * ring[(i + 1) % ring.length][1] - ring[(i + 1) % ring.length][0] * y, 0);
    return Math.abs(area) > 24 && ring.some(([, y]) => y < height + 50);
  };
  const owners = lines.map(() => new Set()), seen = new Set(), rings = [];
  objects.countries.geometries.forEach((country, number) => {
    const polygons = country.type === 'Polygon' ? [country.arcs] : country.type === 'MultiPolygon' ? country.arcs : [];
    for (const parts of polygons.flat()) {
      const ring = parts.flatMap((arc) => (arc < 0 ? [...lines[~arc]].reverse() : lines[arc]));
      if (!isSeen(ring)) continue;
      for (const arc of parts) owners[arc < 0 ? ~arc : arc].add(number);
      // One that goes on at the other edge is drawn at both.
      let shift = 0;
      const whole = ring.map(([x, y], i) => {
        const step = i ? x - ring[i - 1][0] : 0;
        if (Math.abs(step) > width / 2) shift -= Math.sign(step) * width;
        return [x + shift, y];
      });
      const all = whole.map(([x]) => x);
      rings.push(whole);
      if (Math.min(...all) < 0) rings.push(whole.map(([x, y]) => [x + width, y]));
      if (Math.max(...all) > width) rings.push(whole.map(([x, y]) => [x - width, y]));
    }
  });
  const owned = (count) => lines.filter((_, number) => owners[number].size === count).map(path).join('');
  const closed = (ring) => `M${ring.map((point) => point.map((value) => value.toFixed(1)).join(' ')).join('L')}Z`;
  return { land: rings.map(closed).join(''), coast: owned(1), borders: owned(2) };
}

// --- What grows and rises there

// Soft patches of a colour: longitude, latitude, and how far they reach in degrees.
const patches = (fill, list) => list.map(([longitude, latitude, wide, high, turn = 0]) => {
  const [x, y] = at(longitude, latitude);
  return `<ellipse cx="${x.toFixed()}" cy="${y.toFixed()}" rx="${(wide * width) / 360}" ry="${(high * height) / 130}" transform="rotate(${turn} ${x.toFixed()} ${y.toFixed()})" fill="${fill}"/>`;
}).join('');

const deserts = [
  [2, 23, 17, 7], [22, 23, 14, 7], [46, 23, 9, 8], [57, 32, 8, 5], [71, 27, 4, 4], [62, 42, 9, 4], [84, 39, 7, 3], [104, 43, 9, 4],
  [128, -24, 12, 7], [20, -24, 5, 6], [-69, -23, 2, 8], [-68, -43, 3, 7], [-113, 34, 6, 5], [-106, 28, 5, 5], [48, 6, 4, 5],
];
const jungles = [[-62, -5, 13, 9], [21, 0, 11, 6], [114, 0, 8, 5], [101, 14, 6, 8], [141, -5, 6, 3], [-89, 15, 5, 4], [10, 6, 12, 3]];
const forests = [[-100, 55, 32, 5], [60, 60, 50, 5], [120, 58, 30, 7], [12, 50, 14, 5], [-80, 40, 9, 7], [135, 45, 10, 5]];
const snows = [[-42, 74, 26, 15], [-95, 75, 32, 7], [85, 76, 40, 5], [150, 73, 40, 4], [-160, 71, 14, 3]];

// Ranges from one end to the other, with how many mountains stand there.
const ranges = [
  [-150, 63, -135, 60, 4], [-127, 57, -114, 48, 6], [-113, 46, -106, 37, 5], [-106, 26, -99, 19, 4], [-80, 40, -83, 35, 3],
  [-75, 5, -79, -6, 5], [-76, -11, -68, -20, 5], [-70, -28, -72, -46, 8], [7, 46, 14, 47, 4], [-6, 33, 5, 35, 4], [8, 61, 15, 66, 4],
  [41, 42.5, 48, 41, 3], [46, 36, 54, 31, 4], [59, 52, 61, 66, 5], [70, 36, 78, 33, 4], [80, 30, 94, 28.5, 7], [72, 41, 90, 44, 6],
  [88, 50, 100, 51, 4], [110, 56, 122, 56, 4], [125, 65, 145, 63, 5], [37, 12, 39, 7, 3], [36, -2, 35, -9, 3], [27, -31, 30, -28, 2],
  [146, -36, 150, -30, 3], [150, -24, 146, -19, 3], [137, -4, 143, -6, 3], [170, -44, 172, -42, 2], [137, 36, 140, 38, 2], [44, -19, 47, -17, 1],
];

const mountain = (x, y, size, snow) => `<g transform="translate(${x.toFixed()} ${y.toFixed()}) scale(${size.toFixed(2)})">
<path d="M-22 0L-4 -30L4 -22L10 -28L25 0Q0 5 -22 0Z" fill="#9a8467" stroke="#4a3826" stroke-width="2.4" stroke-linejoin="round"/>
<path d="M-4 -30L4 -22L10 -28L25 0Q14 3 4 2.600L8 -10L0 -16Z" fill="#76604a"/><path d="M-4 -30L4 -22L10 -28L15 -19L10 -17L6 -20L1 -14L-4 -19L-11 -18Z" fill="${snow ? '#fffaf0' : '#b79f7e'}"/></g>`;
const tree = (x, y, size, fill) => `<g transform="translate(${x.toFixed()} ${y.toFixed()}) scale(${size.toFixed(2)})"><path d="M-1.500 0V-7H1.500V0Z" fill="#5c3f26"/><ellipse cy="-11" rx="7" ry="8" fill="${fill}" stroke="#33492a" stroke-width="1.500"/><path d="M-4 -13Q-2 -18 2 -17" fill="none" stroke="#fff" stroke-opacity=".35" stroke-width="2"/></g>`;
const fir = (x, y, size, fill) => `<g transform="translate(${x.toFixed()} ${y.toFixed()}) scale(${size.toFixed(2)})"><path d="M0 -24L8 -8H4L10 0H-10L-4 -8H-8Z" fill="${fill}" stroke="#274233" stroke-width="1.500" stroke-linejoin="round"/></g>`;
const dune = (x, y, size) => `<path d="M${x - 14 * size} ${y}Q${x - 4 * size} ${y - 9 * size} ${x + 3 * size} ${y - 1}Q${x + 9 * size} ${y - 6 * size} ${x + 16 * size} ${y}" fill="none" stroke="#a5803f" stroke-opacity=".7" stroke-width="2.400" stroke-linecap="round"/>`;

function scattered() {
  const things = [];
  for (const [fromX, fromY, toX, toY, count] of ranges)
    for (let i = 0; i < count; ++i) {
      const part = count > 1 ? i / (count - 1) : 0, latitude = fromY + (toY - fromY) * part;
      const [x, y] = at(fromX + (toX - fromX) * part + roll(-0.8, 0.8), latitude + roll(-0.6, 0.6));
      const size = roll(0.85, 1.25);
      things.push([y, mountain(x, y, size, Math.abs(latitude) > 26)]);
    }
  const fill = (list, often, draw) => {
    for (const [longitude, latitude, wide, high] of list)
      for (let i = 0; i < wide * high * often; ++i) {
        const angle = roll(0, 2 * Math.PI), reach = Math.sqrt(roll(0, 1)) * 0.9;
        const [x, y] = at(longitude + Math.cos(angle) * wide * reach, latitude + Math.sin(angle) * high * reach);
        things.push([y, draw(x, y)]);
      }
  };
  fill(jungles, 0.55, (x, y) => tree(x, y, roll(0.8, 1.2), roll(0, 1) < 0.5 ? '#4e8a3c' : '#5f9b41'));
  fill(forests, 0.3, (x, y) => fir(x, y, roll(0.7, 1.05), roll(0, 1) < 0.5 ? '#4b7d55' : '#3f6f55'));
  fill(deserts, 0.13, (x, y) => dune(Math.round(x), Math.round(y), roll(0.8, 1.3)));
  return things.sort((a, b) => a[0] - b[0]).map(([, thing]) => thing).join('');
}

// --- The sea

const wave = (x, y) => `<path d="M${x} ${y}q8 -9 16 0t16 0t16 0" fill="none" stroke="#d6f1f2" stroke-opacity=".28" stroke-width="3" stroke-linecap="round"/>`;
const ship = (x, y, size, flag) => `<g transform="translate(${x} ${y}) scale(${size} ${Math.abs(size)})" stroke="#33261a" stroke-width="2.500" stroke-linejoin="round"><path d="M-54 20Q0 34 54 20" fill="none" stroke="#d6f1f2" stroke-opacity=".5" stroke-width="4"/>
<path d="M-38 2H40L30 22H-28Z" fill="#8d5a33"/><path d="M-36 7H37" stroke="#c08a4d" stroke-width="3"/><path d="M-14 2V-44M14 2V-50" stroke-width="4"/>
<path d="M-14 -42Q4 -28 -12 -6H-30Q-18 -26 -14 -42Z" fill="#f7ecd2"/><path d="M14 -46Q36 -30 18 -6H-4Q10 -26 14 -46Z" fill="#fff8e6"/><path d="M14 -50l16 5l-16 6Z" fill="${flag}"/></g>`;
const rose = (x, y, size) => `<g transform="translate(${x} ${y}) scale(${size})" stroke="#3a2a1c" stroke-linejoin="round"><circle r="74" fill="#f3e3bd" fill-opacity=".16" stroke="#f3e3bd" stroke-opacity=".6" stroke-width="3"/><circle r="62" fill="none" stroke="#f3e3bd" stroke-opacity=".4" stroke-width="1.500"/>
${[45, 135, 225, 315].map((turn) => `<path transform="rotate(${turn})" d="M0 -64L9 -9H-9Z" fill="#d9a441" stroke-width="2"/>`).join('')}
${[0, 90, 180, 270].map((turn) => `<g transform="rotate(${turn})" stroke-width="2"><path d="M0 -98L14 -14H0Z" fill="#b5442f"/><path d="M0 -98L-14 -14H0Z" fill="#f7ecd2"/></g>`).join('')}<circle r="9" fill="#f4b92f" stroke-width="2"/></g>`;
const serpent = (x, y, size) => `<g transform="translate(${x} ${y}) scale(${size})" fill="#3f8f7d" stroke="#1d4540" stroke-width="3" stroke-linejoin="round">
<path d="M-70 10Q-62 -24 -40 -24Q-18 -24 -12 10H-26Q-30 -8 -41 -8Q-52 -8 -56 10Z"/><path d="M-2 10Q4 -18 21 -18Q38 -18 44 10H31Q28 -4 21 -4Q14 -4 11 10Z"/>
<path d="M-96 10Q-104 -34 -82 -50Q-100 -58 -112 -46L-128 -44Q-124 -34 -112 -34Q-118 -10 -112 10Z"/><circle cx="-112" cy="-45" r="2.500" fill="#fff"/><path d="M54 10Q56 -12 74 -20L70 -8L84 -4Q68 -2 66 10Z"/>
<path d="M-132 12q10 -7 20 0t20 0t20 0t20 0t20 0t20 0t20 0t20 0t20 0t20 0" fill="none" stroke="#d6f1f2" stroke-opacity=".6"/></g>`;

function land() {
  const { land, coast, borders } = outlines();
  const waves = Array.from({ length: 150 }, () => wave(Math.round(roll(20, width - 80)), Math.round(roll(30, height - 20)))).join('');
  const shore = [[110, 0.10], [70, 0.14], [36, 0.2], [14, 0.35]].map(([wide, strength]) =>
    `<use href="#coast" fill="none" stroke-linecap="round" stroke="#8fdcd6" stroke-opacity="${strength}" stroke-width="${wide}" stroke-linejoin="round"/>`).join('');
  const climate = [
    [0, '#eef1ea'], [0.05, '#cfd8c4'], [0.13, '#8fae7a'], [0.25, '#9ab565'], [0.36, '#bfc06a'], [0.45, '#c7bb68'], [0.52, '#93b556'], [0.6, '#7fb04f'],
    [0.68, '#9dbb58'], [0.78, '#bfbd69'], [0.88, '#9fb667'], [1, '#a8b98a'],
  ].map(([offset, fill]) => `<stop offset="${offset}" stop-color="${fill}"/>`).join('');
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
<defs><path id="land" d="${land}"/><path id="coast" d="${coast}"/><clipPath id="inside"><use href="#land"/></clipPath>
<linearGradient id="sea" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#4f9db8"/><stop offset=".5" stop-color="#2f86a8"/><stop offset="1" stop-color="#276b93"/></linearGradient>
<linearGradient id="climate" x1="0" y1="0" x2="0" y2="1">${climate}</linearGradient>
<filter id="soft" x="-20%" y="-20%" width="140%" height="140%"><feGaussianBlur stdDeviation="26"/></filter></defs>
<rect width="${width}" height="${height}" fill="url(#sea)"/>${shore}${waves}
<use href="#land" transform="translate(0 9)" fill="#1d4a63" fill-opacity=".55" stroke="#1d4a63" stroke-opacity=".55" stroke-width="5"/>
<g clip-path="url(#inside)"><rect width="${width}" height="${height}" fill="url(#climate)"/>
<g filter="url(#soft)">${patches('#e3c57c', deserts)}${patches('#6fa548', jungles)}${patches('#7ba268', forests)}${patches('#f6f6ef', snows)}${patches('#cdb98f', [[88, 33, 10, 3.5]])}</g>
<use href="#coast" fill="none" stroke-linecap="round" stroke="#fff6d8" stroke-opacity=".5" stroke-width="9" stroke-linejoin="round" transform="translate(0 3)"/>
<path d="${borders}" fill="none" stroke="#5b4227" stroke-opacity=".42" stroke-width="2.200" stroke-dasharray="7 5" stroke-linejoin="round"/></g>
<use href="#coast" fill="none" stroke-linecap="round" stroke="#4a3620" stroke-width="3.200" stroke-linejoin="round"/>
<g clip-path="url(#inside)">${scattered()}</g>
${rose(620, 1790, 1.5)}${ship(1800, 700, 1, '#d8432f')}${ship(-0 + 560, 1010, -0.95, '#3b77c9')}${ship(2860, 1330, 0.9, '#f4b92f')}${ship(3960, 1130, -0.9, '#4da64a')}${serpent(1880, 1890, 1.15)}</svg>`;
}

export default { Map: { worldMap: land } };
