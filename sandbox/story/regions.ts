/** Dialling codes with the names that the region picker shows. */
const regions: [code: string, zhcn: string, zhtw: string, en: string][] = [
  ['86', '中国大陆', '中國大陸', 'Mainland China'],
  ['65', '新加坡', '新加坡', 'Singapore'],
  ['852', '中国香港', '中國香港', 'Hong Kong SAR'],
  ['853', '中国澳门', '中國澳門', 'Macao SAR'],
  ['886', '中国台湾', '中國台灣', 'Taiwan, China'],
  ['60', '马来西亚', '馬來西亞', 'Malaysia'],
  ['62', '印度尼西亚', '印尼', 'Indonesia'],
  ['66', '泰国', '泰國', 'Thailand'],
  ['81', '日本', '日本', 'Japan'],
  ['82', '韩国', '南韓', 'South Korea'],
  ['61', '澳大利亚', '澳洲', 'Australia'],
  ['44', '英国', '英國', 'United Kingdom'],
  ['1', '美国和加拿大', '美國和加拿大', 'United States and Canada'],
]

export const regionCodes = Object.fromEntries(
  regions.map(([code, zhcn, zhtw, en]) => [en, { code, zhcn, zhtw, en }]),
)
