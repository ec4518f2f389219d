// The game's emblem, a palisaded fort under its banner: the start picture. Each language has its own banner and light.
// Behind it lies the land of the fort, in the evening.
import { colour, picture, points } from './kit.mjs';

const middle = 256, centre = 272, radius = 208;

// Stakes side by side; their feet follow the emblem's round edge.
function palisade() {
  let stakes = '';
  const width = 32;
  for (let i = -6; i <= 6; ++i) {
    const x = middle + i * width;
    const top = 352 + ((i * 7 + 50) % 3) * 9 - Math.abs(i) * 2;
    const left = x - width / 2 + 1, right = x + width / 2 - 1;
    const [footLeft, footRight] = [left, right].map((side) =>
      Math.max(centre + Math.sqrt(Math.max((radius + 18) ** 2 - (side - middle) ** 2, 0)), top + 22));
    stakes += `<path d="M${left} ${top}L${x} ${top - 30}L${right} ${top}V${footRight}L${left} ${footLeft}Z" fill="@wood${i % 2 ? '' : '-0.08'}" stroke="$black" stroke-width="4"/>
<path d="M${right - 6} ${top + 6}V${footRight - 6}" stroke="$bark" stroke-opacity=".55" stroke-width="7"/>
<path d="M${left + 7} ${top + 4}L${x - 1} ${top - 19}" stroke="$straw+0.3" stroke-width="5" stroke-opacity=".8"/>`;
  }
  // Two beams bind them, nailed at each stake.
  for (const [y, half] of [[392, 180], [442, 132]]) {
    stakes += `<path d="M${middle - half} ${y}H${middle + half}" stroke="$black" stroke-width="24"/><path d="M${middle - half} ${y}H${middle + half}" stroke="$wood-0.3" stroke-width="16"/><path d="M${middle - half} ${y - 4}H${middle + half}" stroke="$wood+0.1" stroke-width="4"/>`;
    for (let x = -half + (half % width) + 6; x <= half; x += width)
      stakes += `<circle cx="${middle + x}" cy="${y}" r="3.6" fill="$steel"/>`;
  }
  return stakes;
}

function gate() {
  return `<path d="M196 486V388Q196 330 256 330Q316 330 316 388V486Z" fill="@stone" stroke="$black" stroke-width="6"/>
<path d="M214 486V392Q214 350 256 350Q298 350 298 392V486Z" fill="@bark-0.1" stroke="$black" stroke-width="5"/>
<path d="M256 351V486M235 357V486M277 357V486" stroke="$black" stroke-opacity=".6" stroke-width="3"/>
<path d="M216 396H296M216 448H296" stroke="$iron" stroke-width="10"/>
<path d="M216 393H296M216 445H296" stroke="$steel" stroke-width="2.5"/>
<circle cx="246" cy="422" r="6" fill="@gold" stroke="$black" stroke-width="3"/><circle cx="266" cy="422" r="6" fill="@gold" stroke="$black" stroke-width="3"/>
<path d="M197 404H213M198 372L214 378M216 347L226 360M256 331V349M296 347L286 360M314 372L298 378M299 404H315M197 440H213M299 440H315" stroke="$slate-0.3" stroke-width="4"/>`;
}

function watchtower(x, roof) {
  return `<path d="M${x - 30} 380L${x - 26} 236H${x + 26}L${x + 30} 380Z" fill="@wood" stroke="$black" stroke-width="5"/>
<path d="M${x - 27} 270L${x + 27} 330M${x + 27} 270L${x - 27} 330" stroke="$bark" stroke-width="8"/>
<rect x="${x - 36}" y="212" width="72" height="36" rx="3" fill="@wood+0.12" stroke="$black" stroke-width="5"/>
<path d="M${x - 18} 214V246M${x} 214V246M${x + 18} 214V246" stroke="$bark" stroke-width="3.5"/>
<rect x="${x - 28}" y="180" width="56" height="32" fill="$dark" stroke="$black" stroke-width="5"/>
<path d="M${x - 20} 180V212M${x + 20} 180V212" stroke="$wood" stroke-width="7"/>
<path d="M${x - 46} 184L${x} 122L${x + 46} 184Z" fill="@${roof}" stroke="$black" stroke-width="5"/>
<path d="M${x - 6} 136L${x - 34} 176" stroke="#fff" stroke-opacity=".4" stroke-width="6"/>`;
}

function keep() {
  let stones = '';
  for (const [x, y] of [[204, 262], [238, 284], [286, 268], [212, 306], [268, 312], [300, 296]])
    stones += `<rect x="${x}" y="${y}" width="20" height="10" rx="3" fill="$slate" fill-opacity=".35"/>`;
  return `<path d="M190 380V222H178V176H202V192H222V176H246V192H266V176H290V192H310V176H334V222H322V380Z" fill="@stone+0.1" stroke="$black" stroke-width="6"/>
<path d="M190 224H322" stroke="$slate-0.1" stroke-width="6"/>${stones}
<path d="M246 274V250Q246 238 256 238Q266 238 266 250V274Z" fill="$dark" stroke="$black" stroke-width="4"/>`;
}

const charges = {
  star: (x, y) => `<polygon points="${points(x, y, 27, 5, 12)}" fill="@gold" stroke="$black" stroke-width="4"/>`,
  sun: (x, y) => `<polygon points="${points(x, y, 29, 12, 18)}" fill="@gold" stroke="$black" stroke-width="4"/><circle cx="${x}" cy="${y}" r="10" fill="$gold+0.5"/>`,
  tower: (x, y) => `<path d="M${x - 18} ${y + 24}V${y - 6}H${x - 23}V${y - 25}H${x - 11}V${y - 17}H${x - 6}V${y - 25}H${x + 6}V${y - 17}H${x + 11}V${y - 25}H${x + 23}V${y - 6}H${x + 18}V${y + 24}H${x + 7}V${y + 10}Q${x} ${y + 2} ${x - 7} ${y + 10}V${y + 24}Z" fill="@gold" stroke="$black" stroke-width="4"/>`,
  diamond: (x, y) => `<path d="M${x} ${y - 29}L${x + 22} ${y}L${x} ${y + 29}L${x - 22} ${y}Z" fill="@gold" stroke="$black" stroke-width="4"/><path d="M${x} ${y - 13}L${x + 10} ${y}L${x} ${y + 13}L${x - 10} ${y}Z" fill="$gold+0.5"/>`,
  crown: (x, y) => `<path d="M${x - 25} ${y + 20}L${x - 29} ${y - 18}L${x - 13} ${y - 3}L${x} ${y - 27}L${x + 13} ${y - 3}L${x + 29} ${y - 18}L${x + 25} ${y + 20}Z" fill="@gold" stroke="$black" stroke-width="4"/><path d="M${x - 19} ${y + 11}H${x + 19}" stroke="$red" stroke-width="5"/>`,
  leaf: (x, y) => `<path d="M${x} ${y + 28}V${y - 6}" stroke="$black" stroke-width="9"/><path d="M${x} ${y + 27}V${y - 6}" stroke="$gold" stroke-width="4"/><path d="M${x} ${y + 14}Q${x - 30} ${y + 12} ${x - 27} ${y - 14}Q${x - 6} ${y - 10} ${x} ${y + 6}Q${x + 6} ${y - 10} ${x + 27} ${y - 14}Q${x + 30} ${y + 12} ${x} ${y + 14}Z" fill="@gold" stroke="$black" stroke-width="4"/><path d="M${x} ${y - 30}Q${x + 13} ${y - 14} ${x} ${y + 4}Q${x - 13} ${y - 14} ${x} ${y - 30}Z" fill="@gold" stroke="$black" stroke-width="4"/>`,
  chevron: (x, y) => [-12, 10].map((dy) => `<path d="M${x - 24} ${y + dy + 12}L${x} ${y + dy - 10}L${x + 24} ${y + dy + 12}" fill="none" stroke="$black" stroke-width="17"/><path d="M${x - 24} ${y + dy + 12}L${x} ${y + dy - 10}L${x + 24} ${y + dy + 12}" fill="none" stroke="$gold" stroke-width="9"/>`).join(''),
  rings: (x, y) => [-11, 11].map((dx) => `<circle cx="${x + dx}" cy="${y}" r="15" fill="none" stroke="$black" stroke-width="14"/><circle cx="${x + dx}" cy="${y}" r="15" fill="none" stroke="$gold" stroke-width="7"/>`).join(''),
};

function banner(cloth, charge) {
  return `<path d="M256 184V26" stroke="$black" stroke-width="15"/><path d="M256 184V26" stroke="$wood+0.1" stroke-width="7"/>
<path d="M262 36C300 16 330 58 372 40C398 30 414 32 430 38L408 82L432 124C402 112 388 126 362 130C324 138 300 104 262 126Z" fill="@${cloth}" stroke="$black" stroke-width="6"/>
<path d="M262 112C300 92 324 126 362 117C386 112 400 102 425 111L432 124C402 112 388 126 362 130C324 138 300 104 262 126Z" fill="$${cloth}-0.35"/>
<path d="M270 44C300 30 330 68 372 51" fill="none" stroke="#fff" stroke-opacity=".4" stroke-width="6"/>
<g transform="translate(338 84) scale(1.25)">${charges[charge](0, 0)}</g><circle cx="256" cy="24" r="11" fill="@gold" stroke="$black" stroke-width="5"/>`;
}

function emblem(cloth, charge, [high, low], sun) {
  const sky = `<clipPath id="round"><circle cx="${middle}" cy="${centre}" r="${radius}"/></clipPath><linearGradient id="sky" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${high}"/><stop offset=".65" stop-color="${low}"/></linearGradient>`;
  const land = `<g clip-path="url(#round)"><circle cx="${middle}" cy="${centre}" r="${radius}" fill="url(#sky)"/>
<circle cx="${sun}" cy="206" r="62" fill="#fff3c4" fill-opacity=".3"/><circle cx="${sun}" cy="206" r="40" fill="#fff3c4"/>
<path d="M50 168q10-26 38-16q14-22 36-2q26-4 24 18ZM350 160q8-20 30-12q18-20 38 2q22 0 20 16Z" fill="#fff" fill-opacity=".65"/>
<path d="M30 330L110 236L170 300L236 222L320 306L392 232L490 340V480H30Z" fill="${colour(low, -0.3)}"/>
<path d="M30 340Q140 286 256 322Q380 284 490 334V490H30Z" fill="$pine"/></g>`;
  const ring = `<circle cx="${middle}" cy="${centre}" r="${radius + 6}" fill="none" stroke="$black" stroke-width="26"/><circle cx="${middle}" cy="${centre}" r="${radius + 6}" fill="none" stroke="@gold" stroke-width="16"/><circle cx="${middle}" cy="${centre}" r="${radius + 9}" fill="none" stroke="$gold+0.5" stroke-width="3"/>`;
  return picture(512, 512, land + ring + watchtower(126, cloth) + watchtower(386, cloth) + keep() + banner(cloth, charge) + palisade() + gate(),
    { line: 6, shine: 0, defs: sky });
}

// --- The land

const land = { width: 1600, height: 800 };

// The same at every drawing.
const spread = (n, from, to) => from + ((n * 0.618034) % 1) * (to - from);

const fir = (x, y, size, fill) => `<g transform="translate(${x.toFixed()} ${y.toFixed()}) scale(${size.toFixed(2)})"><path d="M-4 0H4V-12H-4Z" fill="$bark-0.3"/><path d="M0 -86L18 -52H9L26 -28H13L32 -8H-32L-13 -28H-26L-9 -52H-18Z" fill="@${fill}"/><path d="M0 -86L-18 -52H-9L-26 -28H-13L-32 -8H-18L-6 -30H-14L-3 -54H-9Z" fill="#fff" fill-opacity=".09"/></g>`;

const cloud = (x, y, size, fill, opacity) => `<path transform="translate(${x} ${y}) scale(${size})" d="M-120 0q6 -22 38 -20q10 -26 44 -22q22 -26 56 -8q34 -12 44 14q38 -6 46 16q30 0 32 20Z" fill="${fill}" fill-opacity="${opacity}"/>`;

function sky() {
  let stars = '';
  for (let n = 1; n < 46; ++n)
    stars += `<circle cx="${spread(n, 0, land.width).toFixed()}" cy="${spread(n * 7, 8, 210).toFixed()}" r="${n % 5 ? 1.4 : 2.4}" fill="#fff" fill-opacity="${n % 3 ? 0.45 : 0.85}"/>`;
  return `<rect width="${land.width}" height="${land.height}" fill="url(#evening)"/>${stars}<circle cx="1000" cy="432" r="300" fill="url(#glow)"/><circle cx="1000" cy="432" r="62" fill="#fff0c0"/>
${cloud(250, 190, 1.5, '#ffb48a', 0.35)}${cloud(330, 206, 1.1, '#ffd9b0', 0.4)}${cloud(1330, 150, 1.7, '#f59a86', 0.32)}${cloud(1250, 168, 1.1, '#ffd0a8', 0.4)}${cloud(760, 280, 1.2, '#ffc79a', 0.4)}${cloud(1160, 330, 1.3, '#ffe0b4', 0.5)}${cloud(90, 350, 1.3, '#ffc79a', 0.4)}`;
}

function hills() {
  let trees = '';
  for (let n = 1; n < 40; ++n) {
    const x = spread(n, -20, land.width + 20);
    if ((x > 760 && x < 1150) || (x > 170 && x < 430)) continue;  // there are the river and the fort
    trees += fir(x, 566 + 26 * Math.sin(x / 190) + spread(n * 3, -8, 16), 0.42 + spread(n * 5, 0, 0.2), n % 2 ? 'pine-0.3' : 'pine-0.42');
  }
  const houses = [[1150, 546, 'red'], [1196, 556, 'orange'], [1244, 545, 'blue'], [1440, 552, 'red']].map(([x, y, roof]) =>
    `<path d="M${x - 15} ${y}V${y - 20}H${x + 15}V${y}Z" fill="@paper-0.2"/><path d="M${x - 21} ${y - 19}L${x} ${y - 40}L${x + 21} ${y - 19}Z" fill="@${roof}-0.15"/><rect x="${x - 8}" y="${y - 14}" width="6" height="8" fill="#ffdf7a"/><rect x="${x + 3}" y="${y - 14}" width="6" height="8" fill="#ffdf7a"/>`).join('');
  return `<path d="M0 470L90 350L150 410L260 270L340 372L420 310L560 440L700 360L800 440L930 380L1040 452L1180 300L1260 390L1370 250L1470 372L1600 290V620H0Z" fill="#7d5a86"/>
<path d="M260 270L340 372L302 360L280 392L240 352L214 372ZM1370 250L1470 372L1424 352L1392 386L1352 340L1318 360ZM1180 300L1260 390L1222 372L1190 398L1150 360Z" fill="#ffc9a8" fill-opacity=".55"/>
<path d="M0 486Q170 400 380 452T800 470T1200 440T1600 470V660H0Z" fill="#5c4a72"/>
<path d="M0 548Q220 470 470 520Q640 556 800 520Q1000 478 1210 528Q1420 570 1600 510V720H0Z" fill="@pine-0.12"/>
<path d="M985 500Q930 520 985 540Q1080 566 960 596Q820 630 900 720H1130Q1010 640 1080 604Q1170 562 1040 536Q990 520 1010 500Z" fill="#ffc98e"/><path d="M992 506Q962 520 1004 537Q1100 566 1000 598Q900 636 965 720H1040Q960 640 1042 600Q1130 562 1022 537Q978 520 1003 506Z" fill="#fff0c4" fill-opacity=".75"/>
<path d="M110 600Q190 484 304 484Q418 484 500 600Z" fill="@pine-0.05"/>${houses}${trees}<path d="M0 640Q300 580 640 640T1180 650T1600 620V800H0Z" fill="@pine-0.5"/>`;
}

// The fort of the emblem on its hill, and the palisade before which the player stands.
function scenery() {
  const { width, height } = land;
  const fort = `<g transform="translate(179 298) scale(.5)">${watchtower(150, 'red')}${watchtower(366, 'red')}${keep()}${banner('red', 'tower')}</g>`;
  let stakes = '';
  const stake = 40;
  for (let n = -1; n <= width / stake; ++n) {
    const x = n * stake + 20, top = 706 + ((n * 7 + 50) % 4) * 8;
    stakes += `<path d="M${x - 19} ${top}L${x} ${top - 36}L${x + 19} ${top}V${height + 20}H${x - 19}Z" fill="@wood${n % 2 ? '-0.1' : '-0.2'}" stroke="$black" stroke-width="4"/><path d="M${x + 12} ${top + 8}V${height}" stroke="$bark" stroke-opacity=".6" stroke-width="8"/><path d="M${x - 14} ${top + 3}L${x - 1} ${top - 23}" stroke="$straw+0.3" stroke-width="5" stroke-opacity=".75"/>`;
  }
  stakes += `<path d="M-20 764H${width + 20}" stroke="$black" stroke-width="30"/><path d="M-20 764H${width + 20}" stroke="$wood-0.35" stroke-width="21"/><path d="M-20 757H${width + 20}" stroke="$wood+0.05" stroke-width="5"/>`;
  for (let x = 20; x < width; x += stake) stakes += `<circle cx="${x}" cy="765" r="4.5" fill="$steel"/>`;
  const tower = `<g transform="translate(1340 800) scale(1.35) translate(0 -380)">${watchtower(0, 'red')}</g>`;
  return picture(width, height, fort + tower + stakes, {
    line: 6, shine: 0, under: sky() + hills(),
    defs: `<linearGradient id="evening" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#27386e"/><stop offset=".28" stop-color="#7a5590"/><stop offset=".46" stop-color="#ef8660"/><stop offset=".6" stop-color="#ffd79c"/></linearGradient>
<radialGradient id="glow"><stop offset="0" stop-color="#ffe2a0" stop-opacity=".75"/><stop offset="1" stop-color="#ffe2a0" stop-opacity="0"/></radialGradient>`,
  });
}

const dawn = ['#5b7fc4', '#ffd0a0'], day = ['#3f97dc', '#cdeeff'], dusk = ['#4a4f9c', '#ff9e6e'], gold = ['#d98a3c', '#ffe6a8'];

export default {
  Start: {
    ENFigure: emblem('red', 'crown', day, 176),
    DEFigure: emblem('orange', 'tower', dawn, 346),
    FRFigure: emblem('blue', 'leaf', dawn, 176),
    ESFigure: emblem('red', 'sun', gold, 346),
    RUFigure: emblem('violet', 'star', dusk, 176),
    ARFigure: emblem('pine', 'rings', gold, 176),
    CNFigure: emblem('red', 'diamond', dusk, 346),
    JPFigure: emblem('teal', 'chevron', day, 346),
    scenery: scenery(),
  },
};
