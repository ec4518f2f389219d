// The stages of honour: a shield for each group, with a star more for each stage in it.
import { icons, shield, star, stroke } from './icons.mjs';

const groups = ['stone', 'bark', 'iron', 'pine', 'teal', 'blue', 'violet', 'pink', 'red', 'dark'];
const stars = [[[64, 62, 27]], [[45, 62, 20], [83, 62, 20]], [[64, 45, 19], [43, 74, 17], [85, 74, 17]]];

const honor = {};
groups.forEach((fill, group) => stars.forEach((places, n) => {
  const border = group < 5 ? '' : stroke('M30 100Q64 124 98 100', 'gold', 8);
  honor[`Honor${3 * group + n + 1}`] = shield(fill, places.map((place) => star(...place, group < 3 ? '@white' : '@gold')).join('')) + border;
}));

export default { Honor: icons(honor) };
