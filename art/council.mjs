// The seats of a nation's council, by their rank.
import { icons, shield, star } from './icons.mjs';

const grounds = ['gold', 'steel', 'bark', 'teal', 'blue'];
const places = [[[64, 62]], [[46, 62], [82, 62]], [[64, 46], [44, 74], [84, 74]], [[46, 48], [82, 48], [46, 78], [82, 78]],
  [[64, 40], [42, 58], [86, 58], [50, 82], [78, 82]]];

export default {
  Council: icons(Object.fromEntries(grounds.map((fill, n) => [`SC${n + 1}`,
    shield(fill, places[n].map(([x, y]) => star(x, y, n === 0 ? 28 : 17, '@white')).join(''))]))),
};
