import type { IndustryKey } from './texts'

/** The colours and shapes of one expert's picture. All experts have the same face. */
interface Looks {
  ground: string
  /** The colours of the face and of the neck. */
  skin: readonly [string, string]
  /** Hair that is drawn behind the head. */
  behind?: string
  clothes: string
  /** What is worn over the clothes. */
  over?: string
  /** Hair, glasses and hats. */
  front: string
}

const green = '#cfe9dc'
const warm = '#f6dcbd'
const blue = '#cfdffb'

const light = ['#f0c9a8', '#dfb18d'] as const
const tan = ['#e3b48e', '#cf9a70'] as const
const brown = ['#c98f68', '#b1774f'] as const
const dark = ['#8a5a3c', '#734830'] as const

const paint = (color: string, path: string) => `<path fill="${color}" d="${path}"/>`
const line = (color: string, width: number, path: string) =>
  `<path fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" d="${path}"/>`

const long = 'M24 78V42c0-17 9-27 24-27s24 10 24 27v36z'
const bob = 'M25 62V42c0-17 9-27 23-27s23 10 23 27v20c-4 4-42 4-46 0z'
const parted = 'M29 44c0-15 7-23 19-23s19 8 19 23c-8-2-15-7-19-13-4 7-11 12-19 13z'
const swept = 'M29 45c-1-16 7-24 19-24s20 8 19 24c-5-3-8-8-9-13-8 4-20 4-25 2-1 4-2 8-4 11z'
const combed = 'M29 43c-1-16 8-24 19-24s20 8 19 24c-3-8-9-13-19-13s-16 5-19 13z'
const short = 'M29.5 42c-2-15 6-23 18.5-23S68.5 27 66.5 42c-2-2-2-7-4-10-5-4-24-4-29 0-2 3-2 8-4 10z'
const cropped = 'M29 44c-3-17 6-26 19-26s22 9 19 26c-2-1-3-8-5-12-6 2-20 3-28 0-2 4-3 11-5 12z'
const cap = 'M28 36c0-13 8-20 20-20s20 7 20 20c-6-3-34-3-40 0z'

const glasses = (color: string) =>
  `<g fill="none" stroke="${color}" stroke-width="2"><circle cx="41" cy="45.5" r="5.5"/><circle cx="55" cy="45.5" r="5.5"/>` +
  `<path d="M46.5 45h3M30 44l5.5.5M66 44l-5.5.5"/></g>`

const looks: Readonly<Record<IndustryKey, Looks>> = {
  general: {
    ground: green,
    skin: light,
    clothes: '#2c7b55',
    over: paint('#fff', 'm38 71 10 12 10-12 3 1-6 16-7-6-7 6-6-16z'),
    front:
      paint('#2b2330', cropped) +
      line('#18513a', 3, 'M28 46c-2-34 42-34 40 0M67 52c0 8-6 11-13 11') +
      '<g fill="#18513a"><rect x="24" y="41" width="7" height="13" rx="3.5"/><rect x="65" y="41" width="7" height="13" rx="3.5"/></g>',
  },
  home: {
    ground: warm,
    skin: light,
    behind: paint('#7a4a2c', long),
    clothes: '#fbf3e7',
    over:
      paint('#a8613d', 'M33 82h30l4 14H29z') +
      line('#a8613d', 4, 'm35 84-3-12M61 84l3-12') +
      line('#f0b64c', 5, 'M37 70c-4 8-5 16-4 26M59 70c4 8 5 16 4 26') +
      line('#8a5a1c', 1.5, 'M33 78h3M32 84h3M31.5 90h3M60 78h3M61 84h3M61.5 90h3'),
    front: paint('#7a4a2c', parted),
  },
  beauty: {
    ground: blue,
    skin: light,
    behind: paint('#8c3b2e', bob),
    clothes: '#6d5bb5',
    over: line('#fff', 2.5, 'M38 71c4 9 16 9 20 0') + '<circle cx="48" cy="79" r="2.5" fill="#edb65e"/>',
    front:
      paint('#8c3b2e', swept) +
      '<g fill="#fff"><circle cx="64" cy="27" r="3"/><circle cx="69" cy="30" r="3"/><circle cx="67" cy="35" r="3"/><circle cx="62" cy="33" r="3"/></g><circle cx="65.5" cy="31" r="2.5" fill="#edb65e"/>',
  },
  education: {
    ground: blue,
    skin: tan,
    clothes: '#2c4a86',
    over: paint('#fff', 'm38 71 10 9 10-9 2 4-9 9h-6l-9-9z') + paint('#c0493c', 'm46 84 2-3 2 3 1 12h-6z'),
    front: paint('#4a3527', short) + glasses('#24304a'),
  },
  health: {
    ground: green,
    skin: brown,
    behind: paint('#241a1c', bob),
    clothes: '#fff',
    over:
      paint('#5bb49a', 'm39 71 9 14 9-14z') +
      line('#2f6b75', 2.5, 'M36 72c-1 10 4 14 8 15M60 72c1 8-1 11-2 14') +
      '<circle cx="58" cy="88" r="3.5" fill="#2f6b75"/>',
    front: paint('#241a1c', parted),
  },
  fitness: {
    ground: warm,
    skin: dark,
    clothes: '#d9643a',
    over:
      paint('#8a5a3c', 'M10 96c1-10 6-17 14-21l4 21zM86 96c-1-10-6-17-14-21l-4 21z') +
      line('#fff', 2.5, 'M37 72c3 9 19 9 22 0'),
    front: paint('#1d1614', cropped) + line('#fff', 5, 'M30 35c9-4 27-4 36 0'),
  },
  property: {
    ground: blue,
    skin: tan,
    clothes: '#3f6fc4',
    over:
      paint('#fff', 'm38 71 10 8 10-8 2 5-8 7-4-4-4 4-8-7z') +
      '<rect x="60" y="82" width="11" height="8" rx="1.5" fill="#fff"/>' +
      line('#3f6fc4', 1.5, 'M62.5 85h6M62.5 87.5h4'),
    front:
      paint('#3a2c24', combed) +
      paint('#f2b632', cap) +
      line('#d99a1c', 4, 'M26 37c9-4 35-4 44 0') +
      line('#d99a1c', 3, 'M48 16v12'),
  },
  travel: {
    ground: green,
    skin: tan,
    behind: paint('#6b4a2b', bob),
    clothes: '#e9a23f',
    over:
      paint('#2f8f7d', 'M33 70c6 8 24 8 30 0l4 8c-8 9-30 9-38 0z') + line('#6a4b33', 5, 'M27 76v20M69 76v20'),
    front: paint('#6b4a2b', swept),
  },
  retail: {
    ground: blue,
    skin: brown,
    behind: '<circle cx="48" cy="13" r="9" fill="#241a1c"/>',
    clothes: '#3f6fc4',
    over: line('#fff', 3, 'M36 72c2 10 22 10 24 0'),
    front:
      paint('#241a1c', combed) +
      '<g fill="#edb65e"><circle cx="29.5" cy="52" r="2"/><circle cx="66.5" cy="52" r="2"/></g>',
  },
  hospitality: {
    ground: warm,
    skin: dark,
    clothes: '#2e3340',
    over: paint('#fff', 'm38 71 10 8 10-8 2 25H36z') + paint('#c0493c', 'm48 79-8-4v9zM48 79l8-4v9z'),
    front: paint('#1d1614', short),
  },
  automotive: {
    ground: blue,
    skin: light,
    clothes: '#eef2f8',
    over:
      paint('#2f5da8', 'M30 82h36l3 14H27z') +
      line('#2f5da8', 5, 'm33 84-3-12M63 84l3-12') +
      '<g fill="#edb65e"><circle cx="34" cy="84" r="2"/><circle cx="62" cy="84" r="2"/></g>',
    front: paint('#a4642f', combed) + paint('#2f5da8', cap) + line('#234880', 4, 'M28 37c8-4 28-5 44 1'),
  },
  hr: {
    ground: green,
    skin: light,
    behind: paint('#2b2330', long),
    clothes: '#40546b',
    over:
      paint('#fff', 'm39 71 9 14 9-14z') +
      line('#2f8f7d', 2, 'M35 73l13 17 13-17') +
      '<rect x="43" y="88" width="10" height="8" rx="1.5" fill="#2f8f7d"/>',
    front: paint('#2b2330', swept),
  },
  logistics: {
    ground: warm,
    skin: brown,
    clothes: '#2e3340',
    over:
      paint('#ee8a2f', 'M22 77l14-6 6 25H18zM74 77l-14-6-6 25h24z') +
      line('#fdf3c8', 3.5, 'M20 88h20M56 88h20'),
    front: paint('#241a1c', short) + paint('#ee8a2f', cap) + line('#c46b1c', 4, 'M28 37c8-4 28-5 44 1'),
  },
  software: {
    ground: blue,
    skin: tan,
    clothes: '#5a6478',
    over: line('#444d5f', 7, 'M33 74c4 10 26 10 30 0') + line('#e7ecf5', 2, 'M43 82v9M53 82v9'),
    front: paint('#2f2622', cropped) + glasses('#1f56d8'),
  },
}

const face =
  '<g fill="none" stroke="#3a2a26" stroke-width="2" stroke-linecap="round"><path d="M41 45v1M55 45v1M43.5 53.5c3 2.5 6 2.5 9 0"/></g>'

function draw({ ground, skin, behind = '', clothes, over = '', front }: Looks): string {
  const [light, shade] = skin
  const head = `<g fill="${light}"><circle cx="30" cy="46" r="3.5"/><circle cx="66" cy="46" r="3.5"/><ellipse cx="48" cy="44" rx="18" ry="20"/></g>`
  const shoulders = paint(clothes, 'M10 96c2-18 15-26 38-26s36 8 38 26z')
  const neck = paint(shade, 'M40 58h16v13c-2 5-5 7-8 7s-6-2-8-7z')
  const layers = [behind, shoulders, neck, over, head, face, front].join('')
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96" width="256" height="256">${paint(ground, 'M0 0h96v96H0z')}${layers}</svg>`
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}

/** The experts' pictures by industry. */
export const portraits = Object.fromEntries(
  Object.entries(looks).map(([industry, looks]) => [industry, draw(looks)]),
) as Readonly<Record<IndustryKey, string>>
