// Blocks, roofs and towers seen from above a corner. x runs right and down the picture, y left and down, z up; a
// plot is 100 x 100 around (0, 0). What stands in front is drawn later: by growing x + y.
import { picture } from './kit.mjs';

const line = 'stroke="$black" stroke-width="2.6"';
const thin = 'stroke="$black" stroke-opacity=".4" stroke-width="1.6"';

const screen = (x, y, z = 0) => [128 + (x - y), 188 + (x + y) / 2 - z];
const at = (x, y, z) => screen(x, y, z).map((value) => value.toFixed(1)).join(' ');
const shape = (fill, ...corners) => `<path d="M${corners.map((corner) => at(...corner)).join('L')}Z" fill="${fill}" ${line}/>`;
const strokes = (pairs) => `<path d="${pairs.map(([a, b]) => `M${at(...a)}L${at(...b)}`).join('')}" fill="none" ${thin}/>`;
const between = (a, b, part) => a.map((value, i) => value + (b[i] - value) * part);
// Lines across a four-sided face, from side ab to side dc.
const rows = ([a, b, c, d], count) => strokes(Array.from({ length: count }, (_, i) => {
  const part = (i + 1) / (count + 1);
  return [between(a, d, part), between(b, c, part)];
}));

// Flat shapes on a wall: their x runs along it to the right, their y down, from the wall's point given.
export const onLeft = (x, y, z, flat) => `<g transform="matrix(1 .5 0 1 ${at(x, y, z)})">${flat}</g>`;
export const onRight = (x, y, z, flat) => `<g transform="matrix(1 -.5 0 1 ${at(x, y, z)})">${flat}</g>`;
export const onScreen = (x, y, z, flat) => `<g transform="translate(${at(x, y, z)})">${flat}</g>`;

export function block(x, y, w, d, z, h, fill, courses = 0) {
  const left = [[x, y + d, z + h], [x + w, y + d, z + h], [x + w, y + d, z], [x, y + d, z]];
  const right = [[x + w, y + d, z + h], [x + w, y, z + h], [x + w, y, z], [x + w, y + d, z]];
  return shape(`~${fill}+0.08`, ...left) + shape(`~${fill}-0.24`, ...right) +
    (courses ? rows(left, courses) + rows(right, courses) : '') +
    shape(`$${fill}+0.3`, [x, y, z + h], [x + w, y, z + h], [x + w, y + d, z + h], [x, y + d, z + h]);
}

// A roof with its ridge along x ('x': its broad side looks left) or along y ('y': it looks right).
export function gable(x, y, w, d, z, h, fill, wall, ridge = 'x', over = 5) {
  const along = ridge === 'x';
  const [length, half] = along ? [w, d / 2] : [d, w / 2];
  const drop = (over * h) / half;
  // From the ridge's own view: u along it, v across, towards the viewer.
  const end = Math.min(over, 2);
  const place = (u, v, up) => (along ? [x + u, y + half + v, z + up] : [x + half + v, y + u, z + up]);
  const broad = [place(-end, 0, h), place(length + end, 0, h), place(length + end, half + over, -drop), place(-end, half + over, -drop)];
  const back = [place(-end, 0, h), place(length + end, 0, h), place(length + end, -half - over, -drop), place(-end, -half - over, -drop)];
  return (h < half ? shape(`$${fill}-0.3`, ...back) : '') +
    shape(`~${wall}${along ? '-0.24' : '+0.08'}`, place(length, 0, h), place(length, half, 0), place(length, -half, 0)) +
    shape(`~${fill}${along ? '+0.08' : '-0.14'}`, ...broad) + rows(broad, Math.max(2, Math.round(half / 8))) +
    `<path d="M${at(...broad[0])}L${at(...broad[1])}" stroke="$${fill}+0.4" stroke-width="2.5"/>`;
}

// A roof that rises from all four sides, to a point or to a flat top.
export function hip(x, y, w, d, z, h, fill, { over = 5, top = 0 } = {}) {
  const [cx, cy] = [x + w / 2, y + d / 2];
  const eave = [[x - over, y - over, z], [x + w + over, y - over, z], [x + w + over, y + d + over, z], [x - over, y + d + over, z]];
  const peak = eave.map(([ex, ey]) => [cx + (ex - cx) * top, cy + (ey - cy) * top, z + h]);
  const left = [peak[3], peak[2], eave[2], eave[3]], right = [peak[2], peak[1], eave[1], eave[2]];
  const count = Math.max(2, Math.round(h / 12));
  return shape(`$${fill}-0.3`, ...eave) + shape(`~${fill}+0.1`, ...left) + shape(`~${fill}-0.2`, ...right) + rows(left, count) + rows(right, count) +
    (top ? shape(`$${fill}+0.3`, ...peak) : '');
}

// A pointed tent of striped cloth, open to the left.
export function tent(x, y, size, h, cloth) {
  const peak = [x + size / 2, y + size / 2, h], foot = { left: [x, y + size, 0], front: [x + size, y + size, 0], right: [x + size, y, 0] };
  const side = (a, b, light) => [0, 1, 2, 3, 4].map((i) => {
    const [from, to] = [between(a, b, i / 5), between(a, b, (i + 1) / 5)];
    return `<path d="M${at(...peak)}L${at(...from)}L${at(...to)}Z" fill="$${i % 2 ? 'white' : cloth}${light}"/>`;
  }).join('') + shape('none', peak, a, b);
  const middle = between(foot.left, foot.front, 0.5);
  return side(foot.left, foot.front, '+0.08') + side(foot.front, foot.right, '-0.2') +
    shape('$dark', between(middle, peak, 0.62), between(middle, foot.left, 0.42), between(middle, foot.front, 0.42)) + knob(...peak, 3);
}

// Teeth on the edges of a flat top.
export function battlement(x, y, w, d, z, fill, size = 9) {
  const across = (length) => Math.max(2, Math.round(length / size / 1.9));
  const teeth = [];
  for (let i = 0, count = across(w); i < count; ++i)
    for (const side of [y, y + d - size]) teeth.push([x + (i * (w - size)) / (count - 1), side]);
  for (let i = 1, count = across(d); i < count - 1; ++i)
    for (const side of [x, x + w - size]) teeth.push([side, y + (i * (d - size)) / (count - 1)]);
  return shape(`$${fill}-0.1`, [x, y, z], [x + w, y, z], [x + w, y + d, z], [x, y + d, z]) +
    teeth.sort((a, b) => a[0] + a[1] - b[0] - b[1])
      .map(([tx, ty]) => block(tx, ty, size, size, z, size * 0.8, fill).replaceAll('width="2.6"', 'width="1.8"')).join('');
}

const wide = Math.SQRT2, flat = Math.SQRT1_2;  // a circle on the ground is seen as an ellipse

export function cylinder(x, y, r, z, h, fill, courses = 0) {
  const [cx, cy] = screen(x, y, z), rx = r * wide, ry = r * flat;
  const body = `M${cx - rx} ${cy - h}V${cy}A${rx} ${ry} 0 0 0 ${cx + rx} ${cy}V${cy - h}Z`;
  let bands = '';
  for (let i = 1; i <= courses; ++i) bands += `M${cx - rx} ${cy - (h * i) / (courses + 1)}A${rx} ${ry} 0 0 0 ${cx + rx} ${cy - (h * i) / (courses + 1)}`;
  return `<path d="${body}" fill="$${fill}"/><path d="${body}" fill="url(#round)" ${line}/><path d="${bands}" fill="none" ${thin}/>
<ellipse cx="${cx}" cy="${cy - h}" rx="${rx}" ry="${ry}" fill="$${fill}+0.3" ${line}/>`;
}

export function cone(x, y, r, z, h, fill) {
  const [cx, cy] = screen(x, y, z), rx = r * wide, ry = r * flat;
  const body = `M${cx - rx} ${cy}A${rx} ${ry} 0 0 0 ${cx + rx} ${cy}L${cx} ${cy - h}Z`;
  return `<path d="${body}" fill="$${fill}"/><path d="${body}" fill="url(#round)" ${line}/>`;
}

export function dome(x, y, r, z, fill, rise = 1) {
  const [cx, cy] = screen(x, y, z), rx = r * wide, ry = r * flat;
  const body = `M${cx - rx} ${cy}A${rx} ${ry} 0 0 0 ${cx + rx} ${cy}C${cx + rx} ${cy - rx * 1.2 * rise} ${cx - rx} ${cy - rx * 1.2 * rise} ${cx - rx} ${cy}Z`;
  return `<path d="${body}" fill="$${fill}"/><path d="${body}" fill="url(#round)" ${line}/>
<path d="M${cx - rx * 0.62} ${cy - rx * 0.42 * rise}Q${cx - rx * 0.5} ${cy - rx * 0.7 * rise} ${cx - rx * 0.16} ${cy - rx * 0.78 * rise}" fill="none" stroke="#fff" stroke-opacity=".65" stroke-width="3"/>`;
}

// Stakes from one point of the ground to another.
export function palisade(from, to, height = 20, fill = 'wood') {
  const count = Math.round(Math.hypot(to[0] - from[0], to[1] - from[1]) / 8);
  let stakes = '';
  for (let i = 0; i <= count; ++i) {
    const [x, y] = screen(...between([...from, 0], [...to, 0], i / count));
    stakes += `<path d="M${x - 4.5} ${y}V${y - height}L${x} ${y - height - 7}L${x + 4.5} ${y - height}V${y}Z" fill="~${fill}${i % 2 ? '' : '-0.12'}" ${line}/>`;
  }
  return stakes;
}

export const flag = (x, y, z, h, fill, size = 1) => onScreen(x, y, z, `<path d="M0 0V${-h}" stroke="$black" stroke-width="5.5"/><path d="M0 0V${-h}" stroke="$straw" stroke-width="2"/>
<path transform="translate(1 ${-h}) scale(${size})" d="M0 0C9 -5 15 5 27 0L22 8L27 17C15 21 9 12 0 17Z" fill="@${fill}" ${line}/>`);

// Poles and boards along the two walls that are seen, up to the height given.
export function scaffolding(height) {
  const edge = 47, steps = [-edge, 0, edge], boards = [0.4, 0.8].map((part) => part * height);
  const walls = [(along, z) => [along, edge, z], (along, z) => [edge, -along, z]];
  const poles = (ends, width) => {
    const d = ends.map(([a, b]) => `M${at(...a)}L${at(...b)}`).join('');
    return `<path d="${d}" stroke="$black" stroke-width="${width + 3.5}" stroke-linecap="round"/><path d="${d}" stroke="$straw" stroke-width="${width}" stroke-linecap="round"/>`;
  };
  return walls.map((wall) => [
    poles([[wall(-edge, boards[0]), wall(0, boards[1])]], 1.8),
    boards.map((z) => shape('~wood+0.12', wall(-edge, z + 6), wall(edge, z + 6), wall(edge, z), wall(-edge, z))),
    poles(steps.map((along) => [wall(along, 0), wall(along, height)]), 3),
  ]);
}

export const knob = (x, y, z, r = 4) => onScreen(x, y, z, `<circle r="${r}" fill="@gold" ${line}/>`);

export const smoke = (x, y, z, size = 1) => onScreen(x, y, z, `<g transform="scale(${size})" stroke="$black" stroke-opacity=".5" stroke-width="2"><circle cx="14" cy="-30" r="9" fill="#efeae2"/><circle cx="7" cy="-17" r="7" fill="#dcd6cd"/><circle cx="0" cy="-6" r="5" fill="#c6c0b8"/></g>`);

// Doors and windows for onLeft and onRight: (0, 0) is their foot's left end.
export const door = (w, h, fill = 'bark') => `<path d="M0 0V${-h + w / 2}Q0 ${-h} ${w / 2} ${-h}Q${w} ${-h} ${w} ${-h + w / 2}V0Z" fill="~${fill}" ${line}/><path d="M${w / 2} ${-h + 2}V0" ${thin}/>`;
export const pane = (w, h, fill = 'sand') => `<path d="M0 0V${-h + w / 2}Q0 ${-h} ${w / 2} ${-h}Q${w} ${-h} ${w} ${-h + w / 2}V0Z" fill="$${fill}" ${line}/>`;
export const panes = (count, step, w, h, fill) => Array.from({ length: count }, (_, i) => `<g transform="translate(${i * step} 0)">${pane(w, h, fill)}</g>`).join('');

export const crate = (x, y, s = 13, z = 0) => block(x, y, s, s, z, s, 'wood') +
  onLeft(x, y + s, z, `<path d="M2 -2L${s - 2} ${2 - s}M2 ${2 - s}L${s - 2} -2" stroke="$bark" stroke-width="2.4"/>`) +
  onRight(x + s, y + s, z, `<path d="M2 -2L${s - 2} ${2 - s}M2 ${2 - s}L${s - 2} -2" stroke="$bark" stroke-width="2.4"/>`);
export const barrel = (x, y, r = 6, z = 0) => cylinder(x, y, r, z, r * 2.5, 'leather', 2);
export const sack = (x, y) => onScreen(x, y, 0, `<path d="M-10 0Q-14 -15 -4 -18L-6 -24H6L4 -18Q14 -15 10 0Q0 4 -10 0Z" fill="@straw" ${line}/><path d="M-4 -18H4" stroke="$red" stroke-width="3"/>`);
export const logs = (x, y) => onScreen(x, y, 0, [[-9, -6], [9, -6], [0, -19]].map(([lx, ly]) => `<circle cx="${lx}" cy="${ly}" r="8" fill="@straw" ${line}/><circle cx="${lx}" cy="${ly}" r="3.5" fill="none" stroke="$wood" stroke-width="2"/>`).join(''));
export const coins = (x, y, size = 1, z = 0) => onScreen(x, y, z, `<g transform="scale(${size})">${[[-13, 0], [13, 0], [0, 4], [-7, -7], [7, -7], [0, -14]].map(([cx, cy]) => `<ellipse cx="${cx}" cy="${cy}" rx="9.5" ry="6" fill="$gold-0.3" ${line}/><ellipse cx="${cx}" cy="${cy - 3}" rx="9.5" ry="6" fill="@gold" ${line}/>`).join('')}</g>`);
export const bush = (x, y, size = 1, fill = 'green') => onScreen(x, y, 0, `<g transform="scale(${size})"><path d="M-13 0Q-18 -12 -8 -14Q-5 -24 4 -19Q15 -19 13 -8Q17 0 10 1Q0 4 -13 0Z" fill="@${fill}" ${line}/></g>`);
export const fir = (x, y, size = 1) => onScreen(x, y, 0, `<g transform="scale(${size})"><path d="M-3 0V-12H3V0Z" fill="$bark" ${line}/><path d="M0 -52L14 -28H8L18 -9H-18L-8 -28H-14Z" fill="@pine" ${line}/></g>`);

// The whole picture: a plot of the ground given, and what stands on it.
export function plot(ground, ...things) {
  const edge = 50, corners = [[-edge, -edge], [edge, -edge], [edge, edge], [-edge, edge]];
  const d = (z) => `M${corners.map(([x, y]) => at(x, y, z)).join('L')}Z`;
  const under = `<path d="${d(-5)}" fill="$${ground}-0.45" stroke="$${ground}-0.45" stroke-width="7"/><path d="${d(0)}" fill="$${ground}" stroke="$${ground}" stroke-width="7"/>
<path d="M${at(-edge, edge, 0)}L${at(-edge, -edge, 0)}L${at(edge, -edge, 0)}" fill="none" stroke="$${ground}+0.25" stroke-width="3"/>`;
  return overPlot(under, ...things);
}

// What lies over the picture of a plot, without a ground of its own.
export function overPlot(...things) {
  return picture(256, 256, `<g transform="translate(128 184) scale(1.14) translate(-128 -188)">${things.flat(9).join('')}</g>`, {
    line: 3, shine: 0,
    defs: `<linearGradient id="round" x1="0" x2="1" y1="0" y2="0"><stop offset="0" stop-color="#fff" stop-opacity=".1"/><stop offset=".25" stop-color="#fff" stop-opacity=".28"/><stop offset=".6" stop-color="#000" stop-opacity=".08"/><stop offset="1" stop-color="#201218" stop-opacity=".42"/></linearGradient>`,
  });
}
