import { isSafeAddress } from '@/core/addresses'
import type { Locale } from '@/core/session'
import { hostOrigin } from '@/platform/system'
import { hasOnlyPlaceholders, placeholderNames } from './placeholders'

/** A text or the logo on the picture. Positions and sizes are in pixels of the picture. */
export interface PosterField {
  x: number
  y: number
  width: number
  height: number
  fontSize: number
  maxLines: number
  /** Such as "#302018". */
  color: string
  align: 'left' | 'center' | 'right'
  text?: string
}

/** A picture with fields. When the server sends the greeting, it draws the fields onto the picture. */
export interface PosterLayout {
  backgroundUrl: string
  canvasWidth: number
  canvasHeight: number
  /**
   * On a "background", the server draws the fields. A "complete" picture is sent as it is. Undefined in older layouts,
   * which must contain all `usualFields`.
   */
  imageMode?: 'background' | 'complete'
  /** In the order in which they are drawn. */
  fields: Record<string, PosterField>
}

// ---- Fields, and the placeholders that they may contain ----

const remarks = '时段提醒 天气 温度 湿度 问候 祝福语'.split(' ')

/** The usual fields, with the placeholders that each may contain. */
const usualFields = {
  date: ['日期', '星期', '时间'],
  weather: ['天气', '城市', '天气时段', '湿度'],
  temperature: ['温度'],
  reminder1: remarks,
  reminder2: remarks,
  reminder3: remarks,
  reminder4: remarks,
  logo: [],
  signature: ['署名'],
} satisfies Record<string, readonly string[]>

export type PosterFieldName = keyof typeof usualFields
export const posterFieldNames = Object.keys(usualFields) as PosterFieldName[]

const variablePrefix = 'variable_'
export const isVariableField = (name: string): boolean => name.startsWith(variablePrefix)

/** The names of the fields that contain a single placeholder, in the order of `placeholderNames`. */
export const posterVariableFields = placeholderNames.en.map((name) => variablePrefix + name)

const allowedPlaceholders = new Map<string, readonly string[]>([
  ...Object.entries(usualFields),
  ...posterVariableFields.map((name, at) => [name, [placeholderNames.zh_cn[at] ?? '']] as const),
])

export const longestFieldText = 400

export function isPosterTextValid(name: string, text: string): boolean {
  const allowed = allowedPlaceholders.get(name)
  if (!allowed || (name === 'logo' && text)) return false
  return Array.from(text).length <= longestFieldText && hasOnlyPlaceholders(text, allowed)
}

function isPosterFieldValid(name: string, field: PosterField, layout: PosterLayout): boolean {
  const { x, y, width, height, fontSize, maxLines, color, align, text } = field
  return (
    [x, y, width, height, fontSize, maxLines].every(Number.isInteger) &&
    Math.min(x, y) >= 0 &&
    Math.min(width, height) > 0 &&
    x + width <= layout.canvasWidth &&
    y + height <= layout.canvasHeight &&
    fontSize >= 1 &&
    fontSize <= largestFont &&
    maxLines >= 1 &&
    maxLines <= 4 &&
    /^#[\da-f]{6}$/i.test(color) &&
    ['left', 'center', 'right'].includes(align) &&
    isPosterTextValid(name, text ?? '')
  )
}

// ---- The whole layout ----

export const largestSide = 4096
export const mostPixels = 12_000_000
const largestFont = 128

const isPosterSizeValid = (width: number, height: number) =>
  [width, height].every((side) => Number.isInteger(side) && side > 0 && side <= largestSide) &&
  width * height <= mostPixels

export function checkPosterImageSize(width: number, height: number): void {
  if (!isPosterSizeValid(width, height)) throw new Error('Daily greeting image dimensions exceed limit')
}

export function isPosterLayoutValid(layout: PosterLayout | undefined): layout is PosterLayout {
  if (!layout || !isSafeAddress(layout.backgroundUrl, hostOrigin())) return false
  const { canvasWidth, canvasHeight, imageMode, fields } = layout
  if (!isPosterSizeValid(canvasWidth, canvasHeight)) return false
  if (imageMode && !['background', 'complete'].includes(imageMode)) return false
  if (imageMode === 'complete') return !Object.keys(fields).length
  const isWhole = imageMode === 'background' || posterFieldNames.every((name) => name in fields)
  return isWhole && findWrongField(layout) === undefined
}

/** The name of the first field that the server can't draw; undefined if there is none. */
export const findWrongField = (layout: PosterLayout): string | undefined =>
  Object.entries(layout.fields).find(
    ([name, field]) => !isPosterFieldValid(name, field, layout) || (isVariableField(name) && !field.text),
  )?.[0]

/** The usual fields on a picture of 1093 × 1440 pixels: x, y, width, height, font size. */
const boxes: Readonly<Record<PosterFieldName, readonly [number, number, number, number, number]>> = {
  date: [362, 345, 364, 59, 27],
  weather: [655, 450, 204, 46, 29],
  temperature: [590, 512, 268, 48, 29],
  reminder1: [380, 686, 462, 67, 24],
  reminder2: [380, 777, 462, 67, 24],
  reminder3: [380, 867, 462, 67, 24],
  reminder4: [380, 958, 462, 67, 24],
  logo: [440, 1276, 44, 44, 20],
  signature: [494, 1274, 157, 51, 21],
}
const ink = '#302018'

export function defaultPosterLayout(
  backgroundUrl: string,
  canvasWidth: number,
  canvasHeight: number,
): PosterLayout {
  const [across, down] = [canvasWidth / 1093, canvasHeight / 1440]
  const fields = posterFieldNames.map((name): [string, PosterField] => {
    const [x, y, width, height, fontSize] = boxes[name]
    return [
      name,
      {
        x: Math.round(x * across),
        y: Math.round(y * down),
        width: Math.round(width * across),
        height: Math.round(height * down),
        fontSize: Math.round(fontSize * Math.min(across, down)),
        maxLines: name.startsWith('reminder') ? 2 : 1,
        color: ink,
        align: name === 'date' || name === 'signature' ? 'center' : 'left',
      },
    ]
  })
  return { backgroundUrl, canvasWidth, canvasHeight, fields: Object.fromEntries(fields) }
}

/** A field for one placeholder, in the middle of the picture. From there, the user moves it to its place. */
export function createPosterField(layout: PosterLayout, name: string, locale: Locale): PosterField {
  const { canvasWidth, canvasHeight } = layout
  const fontSize = hold(Math.round(canvasWidth / 36), 1, largestFont)
  const width = Math.ceil(canvasWidth / 3)
  const height = Math.min(canvasHeight, 2 * fontSize)
  return {
    x: Math.floor((canvasWidth - width) / 2),
    y: Math.floor((canvasHeight - height) / 2),
    width,
    height,
    fontSize,
    maxLines: 1,
    color: ink,
    align: 'center',
    text: `{{${placeholderNames[locale][posterVariableFields.indexOf(name)]}}}`,
  }
}

// ---- Moving and sizing, always within the picture ----

const hold = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most))

export function movePosterField(field: PosterField, layout: PosterLayout, x: number, y: number): void {
  field.x = Math.round(hold(x, 0, layout.canvasWidth - field.width))
  field.y = Math.round(hold(y, 0, layout.canvasHeight - field.height))
}

/**
 * Changes the size of a field. The field keeps room for about two letters, unless the picture is too small for that.
 */
export function resizePosterField(
  field: PosterField,
  layout: PosterLayout,
  { width, height }: Partial<Pick<PosterField, 'width' | 'height'>>,
): void {
  const fit = (length: number, least: number, room: number) =>
    Math.round(hold(length, Math.min(least, room), room))
  if (width !== undefined) field.width = fit(width, 2 * field.fontSize, layout.canvasWidth - field.x)
  if (height !== undefined)
    field.height = fit(height, Math.ceil(1.5 * field.fontSize), layout.canvasHeight - field.y)
}

/**
 * A poster, divided into its picture and its fields. If the user has changed one part and a colleague another, both
 * changes can be kept.
 */
export interface PosterParts {
  picture?: Omit<PosterLayout, 'fields'> | undefined
  /** Undefined if the field was removed. */
  [field: `field ${string}`]: PosterField | undefined
}

export function splitPoster(poster: PosterLayout | undefined): PosterParts {
  if (!poster) return {}
  const { fields, ...picture } = poster
  return {
    ...Object.fromEntries(Object.entries(fields).map(([name, field]) => [`field ${name}`, field])),
    picture,
  }
}

export function joinPoster({ picture, ...parts }: PosterParts): PosterLayout | undefined {
  const fields = Object.entries(parts).flatMap(([name, field]) =>
    field && name.startsWith('field ') ? [[name.slice('field '.length), field] as const] : [],
  )
  return picture && { ...picture, fields: Object.fromEntries(fields) }
}

export const readFontSize = (text: string): number => hold(Math.round(Number(text)) || 1, 1, largestFont)
