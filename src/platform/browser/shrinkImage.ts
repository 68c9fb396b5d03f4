import { limitCanvasScale } from '@/utils/canvas'

/** In px. The limit applies to the shorter side, so that long screenshots stay readable. */
const MAX_SHORTER_SIDE = 1440
const JPEG_QUALITY = 0.82

/** Returns a smaller JPEG of a photo, or the original file if it can't be drawn or the result wouldn't be smaller. */
export async function shrinkImage(file: File): Promise<File> {
  // A canvas would only keep the first frame of an animation.
  if (file.type === 'image/gif') return file
  const url = URL.createObjectURL(file)
  try {
    const image = await loadImage(url)
    const jpeg = await scaleToJpeg(image)
    if (!jpeg || jpeg.size >= file.size) return file
    const nameWithoutExtension = file.name.replace(/\.\w+$/, '')
    return new File([jpeg], `${nameWithoutExtension}.jpg`, { type: jpeg.type })
  } catch {
    return file
  } finally {
    URL.revokeObjectURL(url)
  }
}

const loadImage = (url: string) =>
  new Promise<HTMLImageElement>((resolve, reject) => {
    const image = new Image()
    // `image.decode()` would be shorter, but browsers then decode the picture a second time for the canvas.
    image.onload = () => resolve(image)
    image.onerror = reject
    image.src = url
  })

async function scaleToJpeg(image: HTMLImageElement): Promise<Blob | null> {
  const { naturalWidth, naturalHeight } = image
  const wantedScale = Math.min(1, MAX_SHORTER_SIDE / Math.min(naturalWidth, naturalHeight))
  const scale = limitCanvasScale(naturalWidth, naturalHeight, wantedScale)
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d')!
  canvas.width = Math.floor(naturalWidth * scale)
  canvas.height = Math.floor(naturalHeight * scale)
  // A JPEG has no transparency. Without a white background, transparent areas would become black.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(image, 0, 0, canvas.width, canvas.height)
  const jpeg = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', JPEG_QUALITY))
  // iOS limits the memory of all canvases together. An empty canvas releases its share immediately.
  canvas.width = 0
  canvas.height = 0
  return jpeg
}
