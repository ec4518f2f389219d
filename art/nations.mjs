// A plate for each nation: its code on a heraldic field, both colours drawn from the code.
import { readFileSync } from 'node:fs';

const codes = JSON.parse(readFileSync(new URL('../server/data/cities/countriesArray.json', import.meta.url)));

// Deep colours that white letters stand out on, around the colour wheel: those two or three apart go well together.
const fields = [
  '#b23a32', '#c25a24', '#8c6a1c', '#5f7f2c', '#2f7a4a', '#1f7f78', '#22749c', '#2f5fa8', '#4a4ba6', '#6f429c',
  '#963a80', '#a8385a',
];
const divisions = [
  'M0 0H48V64H0Z',
  'M0 32H96V64H0Z',
  'M0 64L96 0V64Z',
  'M0 0L96 64H0Z',
  'M0 0H24V64H0ZM72 0H96V64H72Z',
  'M0 0H96V15H0ZM0 49H96V64H0Z',
  'M0 64L48 22L96 64Z',
  'M0 0H48V32H0ZM48 32H96V64H48Z',
  'M0 0L44 32L0 64Z',
];

function nation(code) {
  const number = (code.charCodeAt(0) - 65) * 26 + code.charCodeAt(1) - 65;
  const first = (number * 5 + code.charCodeAt(1)) % fields.length;
  const second = (first + 2 + (number % 2)) % fields.length;
  return `<svg xmlns="http://www.w3.org/2000/svg" width="96" height="64" viewBox="0 0 96 64">
<defs><clipPath id="plate"><rect x="2" y="2" width="92" height="60" rx="9"/></clipPath>
<linearGradient id="light" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#fff" stop-opacity=".3"/><stop offset=".5" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-color="#000" stop-opacity=".18"/></linearGradient></defs>
<g clip-path="url(#plate)"><rect width="96" height="64" fill="${fields[first]}"/>
<path d="${divisions[number % divisions.length]}" fill="${fields[second]}"/><rect width="96" height="64" fill="url(#light)"/></g>
<text x="48" y="46" text-anchor="middle" font-family="Noto Sans" font-weight="800" font-size="40" letter-spacing="1" fill="#fff" stroke="#2a1c14" stroke-opacity=".75" stroke-width="5" stroke-linejoin="round" paint-order="stroke">${code}</text>
<rect x="2" y="2" width="92" height="60" rx="9" fill="none" stroke="#2a1c14" stroke-width="3"/>
<rect x="4.5" y="4.5" width="87" height="55" rx="6.5" fill="none" stroke="#fff" stroke-opacity=".4" stroke-width="1.5"/>
</svg>`;
}

export default { Nations: Object.fromEntries(codes.map((code) => [code, nation(code)])) };
