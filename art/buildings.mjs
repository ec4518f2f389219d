// The twelve kinds of building, with a picture for each of their ages.
import {
  barrel, battlement, block, bush, coins, cone, crate, cylinder, dome, door, fir, flag, gable, hip, knob, logs, onLeft, onRight,
  onScreen, overPlot, palisade, pane, panes, plot, sack, scaffolding, smoke, tent,
} from './blocks.mjs';
import { points } from './kit.mjs';

const line = 'stroke="$black" stroke-width="2.6"';
const earth = '#b08d5b', gravel = '#c2ab82', paving = '#bdb8ae', moss = '#7d8a5c';

const pick = (list, age) => list[Math.min(age, list.length) - 1];
const moved = (x, y, flat) => `<g transform="translate(${x} ${y})">${flat}</g>`;

// A square tower with a pointed roof, or with teeth.
const turret = (x, y, size, h, wall, roof, rise = 28) => block(x, y, size, size, 0, h, wall, Math.round(h / 16)) +
  onLeft(x + size / 2 - 3, y + size, h - 18, pane(6, 11, 'dark')) +
  (roof ? hip(x, y, size, size, h, rise, roof, { over: 3 }) + knob(x + size / 2, y + size / 2, h + rise, 3) : battlement(x, y, size, size, h, wall, 7));

const grave = (x, y, cross) => onLeft(x, y, 0, cross
  ? `<path d="M4 0V-10H-2V-17H4V-24H11V-17H17V-10H11V0Z" fill="~stone+0.1" ${line}/>`
  : `<path d="M4 0V-14Q4 -22 12 -22Q20 -22 20 -14V0Z" fill="$slate" ${line}/><path d="M0 2V-12Q0 -20 8 -20Q16 -20 16 -12V2Z" fill="~stone+0.1" ${line}/><path d="M5 -11H11" stroke="$slate" stroke-width="2.5"/>`);

const shield = (x, y, z, size) => onScreen(x, y, z, `<g transform="scale(${size})"><path d="M-17 13L17 -19M17 13L-17 -19" stroke="$black" stroke-width="8"/><path d="M-17 13L17 -19M17 13L-17 -19" stroke="$steel" stroke-width="4"/><path d="M0 -16Q7 -11 14 -12Q14 9 0 17Q-14 9 -14 -12Q-7 -11 0 -16Z" fill="@gold" ${line}/><path d="M0 -10Q4 -7 9 -7Q8 6 0 11Z" fill="$red"/></g>`);

const gear = (size) => `<polygon points="${points(0, 0, size, 9, size * 0.76)}" fill="@iron+0.25" ${line}/><circle r="${size * 0.55}" fill="$steel" ${line}/><circle r="${size * 0.2}" fill="$black"/>`;

const kinds = {
  palace: [6, (age) => {
    const roof = 'blue';
    if (age < 3)
      return [earth, palisade([-46, 46], [-46, -46]), palisade([-46, -46], [46, -46]),
        age > 1 ? turret(16, -42, 22, 62, 'wood', roof, 26) : '',
        block(-32, -24, 60, 52, 0, 10, 'stone', 1), block(-32, -24, 60, 52, 10, 22 + age * 4, 'wood', 3),
        onLeft(-10, 28, 0, door(18, 28)), onRight(28, 28, 16, moved(8, 0, panes(2, 20, 10, 15))),
        gable(-32, -24, 60, 52, 32 + age * 4, 32, roof, 'wood'), knob(30, 2, 66 + age * 4),
        flag(-30, 2, 62 + age * 4, 28, 'red', 1.1), palisade([-46, 46], [-24, 46], 12), palisade([46, -46], [46, -22], 12),
        age > 1 ? [bush(40, 34), bush(26, 44, 0.8)] : bush(40, 38)];
    const wall = age > 4 ? 'white' : 'stone', h = 30 + age * 5, side = 30 + age * 7;
    return [age < 5 ? gravel : paving,
      block(-34, -34, 66, 66, 0, h, wall, 3), battlement(-34, -34, 66, 66, h, wall),
      block(-18, -18, 34, 34, h, 10 + age * 4, wall, 1), hip(-18, -18, 34, 34, h + 10 + age * 4, 24 + age * 2, age > 5 ? 'gold' : roof),
      flag(-1, -1, h + 32 + age * 6, 22, 'red', 1.1),
      onLeft(-12, 32, 0, `${door(22, 32)}${age > 4 ? moved(-14, -18, pane(8, 14)) + moved(28, -18, pane(8, 14)) : ''}`),
      onRight(32, 32, 18, moved(12, 0, panes(2, 18, 10, 18))),
      turret(-48, 26, 21, side, wall, age > 3 ? roof : ''), turret(26, -48, 21, side, wall, age > 3 ? roof : ''),
      age > 5 ? [flag(-38, 36, side + 27, 14, 'gold', 0.7), flag(36, -38, side + 27, 14, 'gold', 0.7)] : ''];
  }],

  barrack: [6, (age) => {
    const wall = pick(['wood', 'wood', 'paper', 'stone', 'stone', 'white'], age), h = 22 + age * 3;
    return [pick([earth, earth, gravel, gravel, paving], age),
      age < 4 ? [palisade([-46, 46], [-46, -46], 12 + age * 2), palisade([-46, -46], [46, -46], 12 + age * 2)]
        : [block(-48, -48, 96, 7, 0, 18, wall), block(-48, -41, 7, 89, 0, 18, wall)],
      age > 2 ? turret(-48, -46, 20, 50 + age * 5, wall, age > 4 ? 'red' : '', 24) : '',
      block(-38, -28, 76, 44, 0, h, wall, 2), gable(-38, -28, 76, 44, h, 30, 'red', wall), shield(0, 14, h + 12, 1 + age * 0.05),
      onLeft(-8, 16, 0, door(16, 21)), onLeft(-30, 16, 8, panes(1, 0, 9, 11)), onLeft(20, 16, 8, panes(1, 0, 9, 11)),
      flag(38, -6, h + 28, 22, 'orange', 0.95),
      age > 5 ? turret(26, -48, 20, 74, wall, 'red', 24) : '',
      // The yard: a straw man, later two, and a rack of spears.
      (age > 1 ? [[-40, 30], [44, 30]] : [[-40, 30]]).map(([x, y]) => onScreen(x, y, 0, `<path d="M0 2V-30M-11 -19H11" stroke="$black" stroke-width="8"/><path d="M0 2V-30M-11 -19H11" stroke="$wood" stroke-width="3.5"/><path d="M-7 -8H7L5 -23H-5Z" fill="@straw" ${line}/><circle cy="-29" r="6" fill="@straw" ${line}/>`)),
      age > 3 ? onScreen(14, 42, 0, `<path d="M-9 4L-5 -30M0 4V-33M9 4L5 -30" stroke="$black" stroke-width="5"/><path d="M-9 4L-5 -30M0 4V-33M9 4L5 -30" stroke="$steel" stroke-width="2"/><path d="M-12 -8H12" stroke="$black" stroke-width="7"/><path d="M-12 -8H12" stroke="$wood" stroke-width="3"/>`) : ''];
  }],

  bank: [4, (age) => {
    const wall = pick(['paper', 'stone', 'white', 'white'], age), h = 30 + age * 3, grand = age > 2 ? 4 : 0;
    const columns = [0, 1, 2, 3].map((i) => `<rect x="${i * 18 + 2}" y="${-h + 2}" width="8" height="${h - 2}" fill="@white" ${line}/>`).join('');
    return [pick([gravel, gravel, paving], age),
      block(-40, -40, 80, 80, 0, 6, 'stone'), grand ? block(-37, -37, 74, 74, 6, 4, 'stone') : '',
      block(-32, -34, 64, 62, 6 + grand, h, wall), onLeft(-32, 28, 6 + grand, `<rect y="${-h}" width="64" height="${h}" fill="$dark"/>${moved(24, 0, door(16, 25, 'gold'))}${columns}`),
      onRight(32, 28, 16 + grand, moved(10, 0, panes(2, 24, 11, 18, 'sky'))),
      gable(-32, -34, 64, 62, h + 6 + grand, 26, age > 3 ? 'gold' : 'pine', 'white', 'y', 7),
      onLeft(0, 35, h + 15 + grand, `<circle r="${9 + age * 0.4}" fill="@gold" ${line}/><circle r="4.5" fill="none" stroke="$gold-0.4" stroke-width="2"/>`),
      age > 1 ? coins(42, 28, 0.6 + age * 0.05) : '',
      onScreen(0, -3, h + 30 + grand, `<circle cy="${-15 - age}" r="${16 + age}" fill="@gold" ${line}/><circle cy="${-15 - age}" r="${11 + age}" fill="none" stroke="$gold-0.35" stroke-width="2.6"/><path d="M0 ${-22 - age}V${-8 - age}" stroke="$gold-0.5" stroke-width="6"/>`),
      age > 3 ? [flag(-32, 28, h + 8, 26, 'pine', 0.9), flag(32, -34, h + 8, 26, 'pine', 0.9)] : ''];
  }],

  treasury: [5, (age) => {
    const wall = pick(['stone', 'stone', 'slate', 'slate', 'white'], age), h = 26 + age * 4;
    return [pick([earth, gravel, paving], age),
      block(-36, -36, 66, 66, 0, h, wall, 3), age < 3 ? [battlement(-36, -36, 66, 66, h, wall), coins(-4, -4, 1 + age * 0.2, h)]
        : [block(-36, -36, 66, 66, h, 6, 'gold'), cylinder(-3, -3, 22, h + 6, 8, wall), dome(-3, -3, 21, h + 14, 'gold', 1.1), knob(-3, -3, h + 44, 5)],
      onLeft(-3, 30, 22, `<circle r="19" fill="@iron" ${line}/><circle r="13.5" fill="@gold" ${line}/><path d="M-9 0H9M0 -9V9" stroke="$bark" stroke-width="3.5"/><circle r="4" fill="$black"/>`),
      onRight(30, 30, 18, `<path d="M14 0V-14M24 0V-14M34 0V-14M44 0V-14" stroke="$black" stroke-width="7"/><path d="M14 0V-14M24 0V-14M34 0V-14M44 0V-14" stroke="$gold" stroke-width="2.5"/>`),
      age > 3 ? [turret(-48, 22, 18, h + 8, wall, 'gold', 22), turret(22, -48, 18, h + 8, wall, 'gold', 22)] : '',
      coins(38, 36, 0.7 + age * 0.1), age > 1 ? coins(8, 44, 0.5 + age * 0.07) : '', age > 2 ? coins(44, 4, 0.5 + age * 0.07) : '',
      age > 4 ? flag(-36, -36, h + 6, 48, 'red') : ''];
  }],

  factory: [6, (age) => {
    const h = 22 + age * 2, brick = age < 3 ? 'stone' : '#a8543c';
    const chimney = (x, y, top) => block(x, y, 13, 13, 0, top, brick, 5) + block(x - 2, y - 2, 17, 17, top, 5, 'iron') + smoke(x + 6, y + 6, top + 6, 0.8 + age * 0.03);
    const body = age < 3 ? 'wood' : '#c4784e';
    return [pick([earth, earth, earth, gravel, paving], age),
      chimney(-42, -42, 44 + age * 4), age > 2 ? chimney(-18, -44, 40 + age * 4) : '', age > 4 ? chimney(8, -46, 36 + age * 4) : '',
      block(-40, -26, 74, 50, 0, h, body, 3),
      // The roof's teeth grow in number with the age.
      age < 3 ? gable(-40, -26, 74, 50, h, 26, 'slate', body)
        : [0, 1, 2].map((i) => gable(-40 + i * 24.7, -26, 24.7, 50, h, 20, 'slate', body, 'y', 2)),
      onLeft(18, 24, 19 + age, gear(13 + age * 0.8)), onLeft(-32, 24, 0, door(22, 20 + age, 'iron')),
      onRight(34, 24, 10, panes(2, 22, 13, 14)),
      logs(-14, 44), age > 1 ? logs(22, 40) : '', age > 3 ? crate(30, 30, 14) : ''];
  }],

  warehouse: [6, (age) => {
    const wall = pick(['wood', 'wood', 'leather', 'leather', 'stone', 'stone'], age), h = 24 + age * 3, roof = pick(['straw', 'straw', 'leather', 'pine', 'pine', 'pine'], age);
    const gate = `<rect x="0" y="-29" width="34" height="29" fill="~bark" ${line}/><path d="M0 0L17 -29L34 0M17 -29V0M0 -29L17 0L34 -29" fill="none" stroke="$straw" stroke-width="2.6"/>`;
    return [pick([earth, earth, earth, gravel, gravel, paving], age),
      age > 2 ? [block(10, -44, 34, 40, 0, h - 8, wall, 2), gable(10, -44, 34, 40, h - 8, 18, roof, wall, 'y', 3)] : '',
      block(-42, -40, 56, 66, 0, h, wall, 3), gable(-42, -40, 56, 66, h, 30, roof, wall, 'y'),
      onLeft(-31, 26, 0, gate), onLeft(-19, 31, h + 4, pane(10, 13, 'dark')),
      crate(22, 14, 16), age > 1 ? crate(24, 30, 14) : '', age > 2 ? crate(23, 16, 13, 16) : '', barrel(-2, 42, 6), age > 1 ? barrel(12, 42, 6) : '',
      age > 3 ? sack(44, 6) : '', age > 4 ? [crate(36, -14, 15), crate(37, -13, 12, 15)] : '', age > 5 ? [sack(-30, 46), flag(-14, 28, h + 28, 20, 'pine')] : ''];
  }],

  camp: [5, (age) => [pick([earth, earth, earth, gravel], age),
    age > 3 ? palisade([-46, 46], [-46, -46], 12) + palisade([-46, -46], [46, -46], 12) : '',
    age > 2 ? tent(4, -44, 38, 44, 'blue') : '', age > 1 ? tent(-44, 2, 38, 44, 'green') : '',
    age < 5 ? tent(-34, -34, 46 + age * 3, 54 + age * 5, age > 3 ? 'red' : 'orange')
      : [cylinder(-8, -8, 28, 0, 32, 'white'), [-1, 0, 1].map((i) => onScreen(-8, -8, 0, `<path d="M${i * 24 - 5} ${19 - Math.abs(i) * 5}V${-12 - Math.abs(i) * 5}H${i * 24 + 5}V${19 - Math.abs(i) * 5}Z" fill="$red"/>`)), cone(-8, -8, 32, 32, 56, 'red'), onScreen(-8, -8, 0, `<path d="M-9 20V0Q0 -12 9 0V20Z" fill="$dark" ${line}/>`)],
    flag(age < 5 ? -11 + age * 1.5 : -8, age < 5 ? -11 + age * 1.5 : -8, age < 5 ? 52 + age * 5 : 86, 20, 'red'),
    onScreen(34, 34, 0, `<path d="M-13 3L13 -5M-13 -5L13 3" stroke="$black" stroke-width="9"/><path d="M-13 3L13 -5M-13 -5L13 3" stroke="$wood" stroke-width="4"/><path d="M-9 -3Q-13 -16 -4 -22Q-3 -16 1 -17Q-1 -27 5 -32Q4 -22 10 -17Q14 -7 8 -2Q0 2 -9 -3Z" fill="@orange" ${line}/><path d="M-3 -3Q-5 -11 2 -15Q7 -8 4 -2Z" fill="$gold+0.4"/>`),
    age > 2 ? barrel(-6, 46, 5) : '', age > 4 ? [crate(36, 4, 12), sack(46, -14)] : '']],

  cemetery: [5, (age) => {
    const h = 20 + age * 4, rail = (a, b) => palisade(a, b, 13, age > 2 ? 'iron' : 'bark');
    return [moss, rail([-46, 46], [-46, -46]), rail([-46, -46], [46, -46]),
      onScreen(-40, 8, 0, `<path d="M0 4V-32L-13 -50M0 -30L14 -56M-6 -41L-17 -38M7 -42L19 -40" fill="none" stroke="$black" stroke-width="9"/><path d="M0 4V-32L-13 -50M0 -30L14 -56M-6 -41L-17 -38M7 -42L19 -40" fill="none" stroke="$bark+0.15" stroke-width="4"/>`),
      age < 3 ? [grave(-16, -18, true), grave(10, -20), age > 1 ? grave(28, -26, true) : '']
        : [block(-20, -36, 46, 44, 0, h, 'slate', 2), gable(-20, -36, 46, 44, h, 24, 'iron', 'slate', 'y'), onLeft(-6, 8, 0, door(18, 24, 'dark')),
          onScreen(3, 10, h + 26, `<path d="M-3 0V-12H-10V-18H-3V-27H3V-18H10V-12H3V0Z" fill="@${age > 4 ? 'gold' : 'stone'}" ${line}/>`),
          age > 3 ? onRight(26, 8, 10, moved(12, 0, pane(14, 17, 'violet'))) : ''],
      grave(-38, 16), grave(-14, 22, age > 1), grave(12, 26), age > 1 ? grave(-36, 40, true) : '', age > 2 ? grave(-8, 44) : '', age > 3 ? grave(32, 16, true) : '',
      age > 4 ? [turret(-46, -46, 15, 54, 'slate', 'iron', 22), grave(20, 44)] : '', bush(42, 40, 0.8, 'pine')];
  }],

  evolutionLab: [4, (age) => {
    const wall = pick(['paper', 'stone', 'white', 'white'], age), h = 44 + age * 8;
    const flask = `<path d="M-4 -22V-13L-12 2Q-13 7 -8 7H8Q13 7 12 2L4 -13V-22Z" fill="@white" ${line}/><path d="M-8 -3H8L11 3Q11 6 8 6H-8Q-11 6 -11 3Z" fill="$teal+0.1"/><path d="M-6 -23H6" stroke="$black" stroke-width="4"/>`;
    return [pick([earth, gravel, paving], age),
      age > 2 ? [cylinder(20, -30, 13, 0, h - 18, wall, 2), dome(20, -30, 14, h - 18, 'violet', 1.2), knob(20, -30, h + 3, 3)] : '',
      cylinder(-16, -14, 25, 0, h, wall, 3), onScreen(-16, -14, 0, moved(-14, -h + 32, pane(10, 16, 'sky')) + moved(8, -h + 32, pane(10, 16, 'sky'))),
      dome(-16, -14, 28, h, 'teal', 1.05),
      // The telescope looks out of the dome.
      onScreen(-16, -14, h, `<g transform="translate(2 -16) rotate(-36) scale(${0.95 + age * 0.05})"><rect x="-2" y="-8" width="38" height="16" rx="3" fill="@gold" ${line}/><rect x="30" y="-11" width="17" height="22" rx="3" fill="@gold+0.2" ${line}/><ellipse cx="48" rx="5" ry="11" fill="@sky" ${line}/></g>`),
      block(-2, 4, 42, 32, 0, 20 + age, wall, 1), gable(-2, 4, 42, 32, 20 + age, 18, 'violet', wall), onLeft(10, 36, 0, door(14, 18)),
      age > 1 ? onRight(40, 36, 8, moved(9, 0, pane(12, 13, 'teal'))) : '',
      onScreen(-24, 38, 0, `<g transform="scale(${0.9 + age * 0.1})">${flask}</g>`), age > 1 ? bush(44, -8, 0.8) : ''];
  }],

  foreignMinistry: [3, (age) => {
    const wall = age > 1 ? 'white' : 'paper', h = 30 + age * 6;
    const globe = `<circle cy="-16" r="${14 + age * 2}" fill="@sky" ${line}/><path d="M-9 -24Q-2 -30 3 -24Q1 -17 -5 -15Q-11 -16 -9 -24ZM3 -12Q10 -16 11 -9Q7 -3 3 -5Z" fill="$green"/><path d="M${-18 - age * 2} -10Q0 2 ${18 + age * 2} -22" fill="none" stroke="$black" stroke-width="7"/><path d="M${-18 - age * 2} -10Q0 2 ${18 + age * 2} -22" fill="none" stroke="$gold" stroke-width="3"/>`;
    return [pick([gravel, gravel, paving], age), age > 2 ? [fir(-46, -30, 0.8), fir(-30, -46, 0.8)] : '',
      block(-42, -34, 84, 58, 0, 5, 'stone'), block(-38, -30, 76, 50, 5, h, wall, 1), hip(-38, -30, 76, 50, h + 5, 22, 'violet', { top: 0.35 }),
      onLeft(-38, 20, 5, moved(8, -8, pane(11, 17, 'sky')) + moved(56, -8, pane(11, 17, 'sky')) + moved(29, 0, door(18, 26))),
      onRight(38, 20, 13, moved(6, 0, panes(2, 22, 11, 17, 'sky'))),
      age > 1 ? [block(-14, 16, 28, 16, 0, 5, 'stone'), onLeft(-14, 32, 4, `<rect x="1" y="-27" width="6" height="27" fill="@white" ${line}/><rect x="21" y="-27" width="6" height="27" fill="@white" ${line}/>`), gable(-14, 14, 28, 18, 31, 11, 'violet', 'white', 'y', 3)] : '',
      onScreen(0, -5, h + 25, globe),
      // Flags of many friends.
      [['red', -46, 40], ['green', 32, -44], ['blue', 20, 47], ['gold', 47, 20]].slice(0, age * 2).map(([cloth, x, y]) => flag(x, y, 0, x < 0 || y < 0 ? 48 : 36, cloth, 0.9))];
  }],

  intelligence: [6, (age) => {
    const wall = pick(['wood', 'wood', 'stone', 'stone', 'slate', 'slate'], age), size = 32, h = 42 + age * 5;
    const eye = `<path d="M-22 0Q0 -21 22 0Q0 21 -22 0Z" fill="@white" ${line}/><circle r="8.5" fill="@teal" ${line}/><circle r="3.5" fill="$black"/><circle cx="-3" cy="-3" r="2" fill="#fff"/>`;
    return [pick([earth, earth, gravel, gravel, paving], age),
      age > 3 ? turret(-46, 8, 16, 30 + age * 4, wall, 'teal', 20) : '', age > 4 ? turret(8, -46, 16, 30 + age * 4, wall, 'teal', 20) : '',
      block(-26, -26, size + 6, size + 6, 0, 12, 'stone'), block(-23, -23, size, size, 12, h - 12, wall, 4),
      onLeft(-16, 10, 0, door(16, 22)),
      block(-30, -30, size + 14, size + 14, h, 6, 'bark'), block(-27, -27, size + 8, size + 8, h + 6, 24, age > 2 ? wall : 'wood', 1),
      hip(-27, -27, size + 8, size + 8, h + 30, 26, 'teal', { over: 7 }), knob(-8, -8, h + 56, 4),
      onScreen(11, 11, h + 18, `<g transform="scale(${1 + age * 0.03})">${eye}</g>`),
      age > 1 ? [block(10, -10, 34, 30, 0, 20, wall, 1), gable(10, -10, 34, 30, 20, 16, 'teal', wall), onRight(44, 20, 6, moved(9, 0, pane(11, 12)))] : '',
      age > 2 ? crate(-36, 30, 12) : '', age > 5 ? flag(-8, -8, h + 58, 18, 'red', 0.8) : '', bush(36, 40, 0.9), barrel(2, 40, 5)];
  }],

  blackSuite: [4, (age) => {
    const wall = '#5b5468', roof = '#54447a', h = 30 + age * 5;
    const mask = `<path d="M-21 -9Q-10 -14 0 -7Q10 -14 21 -9Q20 9 9 9Q3 9 0 3Q-3 9 -9 9Q-20 9 -21 -9Z" fill="@violet+0.15" ${line}/><path d="M-15 -3Q-9 -7 -5 0Q-11 3 -15 -3ZM15 -3Q9 -7 5 0Q11 3 15 -3Z" fill="$white"/>`;
    return ['#7b7480', age > 1 ? [block(-46, -44, 26, 26, 0, h + 18, wall, 3), hip(-46, -44, 26, 26, h + 18, 44, roof), knob(-33, -31, h + 62, 3)] : '',
      age > 3 ? [block(16, -46, 24, 24, 0, h + 8, wall, 3), hip(16, -46, 24, 24, h + 8, 40, roof)] : '',
      block(-34, -26, 68, 50, 0, h, wall, 3), gable(-34, -26, 68, 50, h, 40, roof, wall),
      onScreen(0, 14, h + 19, `<g transform="scale(${1.05 + age * 0.05})">${mask}</g>`),
      onLeft(-8, 24, 0, door(18, 25, 'black')), onLeft(-28, 24, 12, pane(10, 13, 'red')), onLeft(18, 24, 12, pane(10, 13, 'red')), onRight(34, 24, 12, moved(7, 0, panes(2, 22, 10, 15, 'red'))),
      onScreen(14, 40, 0, `<path d="M0 4V-34H10" fill="none" stroke="$black" stroke-width="6"/><path d="M0 4V-34H10" fill="none" stroke="$iron" stroke-width="2.5"/><path d="M5 -31H15L17 -18H3Z" fill="@orange" ${line}/>`),
      age > 2 ? [crate(-40, 32, 13), barrel(44, 4, 5)] : '', age > 2 ? flag(34, 0, h + 36, 20, 'violet', 0.8) : ''];
  }],
};

export default {
  Buildings: Object.fromEntries(Object.entries(kinds).flatMap(([kind, [ages, make]]) =>
    Array.from({ length: ages }, (_, i) => [`${kind}${i + 1}`, plot(...make(i + 1))]))),
  City: { Scaffolding: overPlot(scaffolding(84)) },
};
