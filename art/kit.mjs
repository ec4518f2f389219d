// What all pictures share: colours, the dark outline, the light from above.

const palette = {
  gold: '#f4b92f', sand: '#f0c56a', wood: '#b5753b', bark: '#7a4a28', straw: '#e0b45c', leather: '#a35f35',
  stone: '#b9b4aa', slate: '#6d7885', steel: '#c9d3dc', iron: '#5f6b77', white: '#fbf5e6', paper: '#f3dfb3',
  red: '#d8432f', orange: '#ee8a2c', green: '#4da64a', pine: '#2f7d54', teal: '#2fa39a', sky: '#58b4e6',
  blue: '#3b77c9', violet: '#8a56c4', pink: '#e0457f', skin: '#f0bd8f', dark: '#3b2a20', black: '#2a1c14',
};
export const outline = '#2a1c14';

const parts = (hex) => [1, 3, 5].map((at) => parseInt(hex.slice(at, at + 2), 16));
const text = (rgb) => '#' + rgb.map((value) => Math.round(value).toString(16).padStart(2, '0')).join('');

// A colour of the palette or a #rrggbb, made lighter (up to 1) or darker (down to -1).
export function colour(name, light = 0) {
  const target = light > 0 ? [255, 246, 220] : [32, 18, 26];
  return text(parts(palette[name] ?? name).map((value, i) => value + (target[i] - value) * Math.abs(light)));
}

// A fill "$gold" is the plain colour, "$gold-0.2" a darker one, "@gold" a gradient from light above to dark
// below, "~gold" a soft one. "#rrggbb" can stand for the name.
function paint(shapes) {
  const gradients = new Map();
  const painted = shapes.replace(/(fill|stroke)="([@~$])([#\w]+)([+-][\d.]+)?"/g, (_, what, kind, name, light) => {
    const base = colour(name, Number(light ?? 0));
    if (kind === '$') return `${what}="${base}"`;
    const id = (kind === '@' ? 'g' : 's') + base.slice(1), depth = kind === '@' ? 1 : 0.45;
    gradients.set(id, `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${
      colour(base, 0.3 * depth)}"/><stop offset=".45" stop-color="${base}"/><stop offset="1" stop-color="${
      colour(base, -0.22 * depth)}"/></linearGradient>`);
    return `${what}="url(#${id})"`;
  });
  return [...gradients.values()].join('') + painted;
}

// A whole picture: the shapes with an outline around all of them (`line` wide) and a light upper edge.
export function picture(width, height, shapes, { line = 5, shine = 0.5, defs = '', under = '', over = '' } = {}) {
  const blur = line / 1.4;
  const slope = 3.2 * blur;
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
<defs>${defs}<filter id="look" filterUnits="userSpaceOnUse" x="0" y="0" width="${width}" height="${height}" color-interpolation-filters="sRGB">
<feGaussianBlur in="SourceAlpha" stdDeviation="${blur}"/>
<feComponentTransfer result="wide"><feFuncA type="linear" slope="${slope}" intercept="${-0.08 * slope}"/></feComponentTransfer>
<feFlood flood-color="${outline}"/><feComposite in2="wide" operator="in" result="line"/>
<feOffset in="SourceAlpha" dy="${line * 0.6}" result="lower"/>
<feFlood flood-color="#fff" flood-opacity="${shine}"/><feComposite in2="SourceAlpha" operator="in"/><feComposite in2="lower" operator="out" result="light"/>
<feMerge><feMergeNode in="line"/><feMergeNode in="SourceGraphic"/><feMergeNode in="light"/></feMerge></filter></defs>
${paint(under)}<g filter="url(#look)" stroke-linecap="round" stroke-linejoin="round">${paint(shapes)}</g>${paint(over)}
</svg>`;
}

// Points of a star or, with `inner` left out, of a regular polygon.
export function points(x, y, radius, corners, inner, turn = -90) {
  const count = inner ? corners * 2 : corners;
  return Array.from({ length: count }, (_, i) => {
    const angle = ((turn + (i * 360) / count) * Math.PI) / 180;
    const reach = inner && i % 2 ? inner : radius;
    return `${(x + reach * Math.cos(angle)).toFixed(1)},${(y + reach * Math.sin(angle)).toFixed(1)}`;
  }).join(' ');
}
