import { qrShape, type QrOptions } from '@/utils/qrCode'

/** What posters on a canvas have in common. */

interface Square {
  x: number
  y: number
  size: number
}

export function drawQrCode(pen: CanvasRenderingContext2D, text: string, { x, y, size }: Square, options?: QrOptions) {
  const shape = qrShape(text, options)
  pen.save()
  pen.fillStyle = '#fff'
  pen.fillRect(x, y, size, size)
  pen.translate(x, y)
  pen.scale(size / shape.size, size / shape.size)
  pen.fillStyle = '#000'
  pen.fill(new Path2D(shape.path))
  pen.restore()
}

/** A portrait in the circle that fits the square: cropped, never squeezed. */
export function drawPortrait(pen: CanvasRenderingContext2D, image: HTMLImageElement, { x, y, size }: Square) {
  const radius = size / 2
  const zoom = size / Math.min(image.naturalWidth, image.naturalHeight)
  const width = image.naturalWidth * zoom
  const height = image.naturalHeight * zoom
  pen.save()
  pen.translate(x + radius, y + radius)
  pen.beginPath()
  pen.arc(0, 0, radius, 0, 2 * Math.PI)
  pen.clip()
  pen.fillStyle = '#fff'
  pen.fill()
  pen.drawImage(image, -width / 2, -height / 2, width, height)
  pen.restore()
}
