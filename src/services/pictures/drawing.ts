/** Draws the parts that several posters share. */

import { createQrCode, type QrOptions } from '@/utils/qrCode'

interface Square {
  x: number
  y: number
  size: number
}

/** Draws a black QR code on white. The square includes the white border. */
export function drawQrCode(
  context: CanvasRenderingContext2D,
  text: string,
  { x, y, size }: Square,
  options?: QrOptions,
) {
  const { size: dotsPerSide, path } = createQrCode(text, options)
  const dotSize = size / dotsPerSide
  context.save()
  context.fillStyle = '#fff'
  context.fillRect(x, y, size, size)
  context.translate(x, y)
  context.scale(dotSize, dotSize)
  context.fillStyle = '#000'
  context.fill(new Path2D(path))
  context.restore()
}

/**
 * Draws the image as a circle that fills the square. If the image isn't square, only its middle is visible. The image
 * must have loaded.
 */
export function drawAvatar(context: CanvasRenderingContext2D, image: HTMLImageElement, { x, y, size }: Square) {
  const radius = size / 2
  const zoom = size / Math.min(image.naturalWidth, image.naturalHeight)
  const width = image.naturalWidth * zoom
  const height = image.naturalHeight * zoom
  context.save()
  context.translate(x + radius, y + radius)
  context.beginPath()
  context.arc(0, 0, radius, 0, 2 * Math.PI)
  context.clip()
  context.fillStyle = '#fff' // Shows through transparent images.
  context.fill()
  context.drawImage(image, -width / 2, -height / 2, width, height)
  context.restore()
}
