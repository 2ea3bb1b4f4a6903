import { expect, it } from 'vitest'
import { fit, keepInView, wholePicture, zoomAround } from './zoom'

const screen = { width: 400, height: 800 }

it('keeps what lies under the fingers there, between the whole picture and four times its size', () => {
  const zoomed = zoomAround(wholePicture, 2, { x: 100, y: -50 })
  expect(zoomed).toEqual({ scale: 2, x: -100, y: 50 })
  expect(zoomAround(zoomed, 9, { x: 0, y: 0 })).toEqual({ scale: 4, x: -200, y: 100 })
  expect(zoomAround(zoomed, 0.2, { x: 100, y: -50 })).toEqual(wholePicture)
})

it('stops a picture at the edges of the screen, and centres a side that fits', () => {
  const picture = fit({ width: 2000, height: 1000 }, screen)
  expect(picture).toEqual({ width: 400, height: 200 })
  expect(keepInView({ scale: 3, x: 900, y: 90 }, picture, screen)).toEqual({ scale: 3, x: 400, y: 0 })
  expect(keepInView({ scale: 5, x: -900, y: -190 }, picture, screen)).toEqual({ scale: 5, x: -800, y: -100 })
})
