/** How large a picture is drawn and how far it is moved, measured from the middle of the screen. */
interface Zoom {
  scale: number
  x: number
  y: number
}

export interface Point {
  x: number
  y: number
}

export interface Size {
  width: number
  height: number
}

export const wholePicture: Zoom = { scale: 1, x: 0, y: 0 }
const largest = 4

/** Scales around a point of the screen, so that the part of the picture under the fingers stays there. */
export function zoomAround(zoom: Zoom, wanted: number, { x, y }: Point): Zoom {
  const scale = Math.min(Math.max(wanted, 1), largest)
  const growth = scale / zoom.scale
  return { scale, x: x - (x - zoom.x) * growth, y: y - (y - zoom.y) * growth }
}

/**
 * Moves the picture back if there is a gap between the edge of the picture and the edge of the screen. `picture` is the
 * size of the picture at scale 1.
 */
export function keepInView(zoom: Zoom, picture: Size, screen: Size): Zoom {
  const hold = (place: number, length: number, room: number) => {
    const most = Math.max(0, (length * zoom.scale - room) / 2)
    return Math.min(Math.max(place, -most), most)
  }
  return {
    scale: zoom.scale,
    x: hold(zoom.x, picture.width, screen.width),
    y: hold(zoom.y, picture.height, screen.height),
  }
}

/** The size at which the whole picture fits the screen. */
export function fit(picture: Size, screen: Size): Size {
  const scale = Math.min(screen.width / picture.width, screen.height / picture.height)
  return { width: picture.width * scale, height: picture.height * scale }
}
