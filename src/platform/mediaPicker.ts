import { limitCanvasScale } from '@/utils/canvas'
import { callPhone, isPackagedApp } from './bridge'
import { toast } from './feedback'
import { createLocalFile, getFileOwner, type LocalFile } from './files'

/**
 * Lets the user pick photos or videos from the album or the camera. If the user picks none, the result is an empty
 * list. Some pickers don't report that, and the promise stays pending, so never block the page while the user picks.
 */

export type MediaSource = 'album' | 'camera'

interface PickRequest {
  kind: 'image' | 'video'
  /** The largest number of files that the user may pick. */
  count: number
  /** By default, the user chooses between the album and the camera. */
  source?: MediaSource
  compressed: boolean
}

/** Makes a picked photo or video ready to be shown and uploaded, which may take a while. */
export type PreparePickedFile = () => Promise<LocalFile>

declare module './bridge' {
  interface BridgeCalls {
    /** Returns a name for each picked file, before any is converted. */
    pickMedia(request: PickRequest): string[]
    /** Converts the picked file with this name. */
    prepareMedia(name: string): LocalFile
  }
}

export const pickImages = ({ count = 9, source, compressed = true }: Partial<Omit<PickRequest, 'kind'>> = {}) =>
  pickMedia({ kind: 'image', count, source, compressed })

export const pickVideo = (source?: MediaSource) => pickMedia({ kind: 'video', count: 1, source, compressed: true })

const pickMedia = (request: PickRequest): Promise<PreparePickedFile[]> =>
  isPackagedApp() ? pickOnPhone(request) : pickInBrowser(request)

async function pickOnPhone(request: PickRequest): Promise<PreparePickedFile[]> {
  const names = await callPhone('pickMedia', request)
  return names.map((name) => () => callPhone('prepareMedia', name))
}

async function pickInBrowser(request: PickRequest): Promise<PreparePickedFile[]> {
  const owner = getFileOwner()
  const files = await showFileInput(request)
  // Browsers can't limit the number of files.
  if (files.length > request.count) toast(`最多选择${request.count}${request.kind === 'image' ? '张图片' : '个视频'}`)
  const mustShrink = request.kind === 'image' && request.compressed
  return files.slice(0, request.count).map((file) => async () => {
    const uploadedFile = mustShrink ? await shrinkImage(file) : file
    return createLocalFile(uploadedFile, owner)
  })
}

const showFileInput = ({ kind, count, source }: PickRequest) =>
  new Promise<File[]>((resolve) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = `${kind}/*`
    input.multiple = count > 1 && source !== 'camera'
    if (source === 'camera') input.capture = 'environment'
    input.onchange = () => resolve([...(input.files ?? [])])
    input.oncancel = () => resolve([])
    input.click()
  })

/** The limit applies to the shorter side, so that long screenshots stay readable. */
const MAX_SHORTER_SIDE = 1440
const JPEG_QUALITY = 0.82

/** Returns the original file if it can't be drawn, or if the result wouldn't be smaller. */
async function shrinkImage(file: File): Promise<File> {
  // A canvas would lose the animation.
  if (file.type === 'image/gif') return file
  const image = new Image()
  const url = URL.createObjectURL(file)
  try {
    await loadImage(image, url)
    const jpeg = await drawAsJpeg(image)
    if (!jpeg || jpeg.size >= file.size) return file
    return new File([jpeg], file.name.replace(/(\.\w+)?$/, '.jpg'), { type: jpeg.type })
  } catch {
    return file
  } finally {
    URL.revokeObjectURL(url)
  }
}

/** `image.decode()` would be shorter, but browsers then decode the picture a second time for the canvas. */
const loadImage = (image: HTMLImageElement, url: string) =>
  new Promise((resolve, reject) => {
    image.onload = resolve
    image.onerror = reject
    image.src = url
  })

async function drawAsJpeg(image: HTMLImageElement): Promise<Blob | null> {
  const { naturalWidth, naturalHeight } = image
  const wantedScale = Math.min(1, MAX_SHORTER_SIDE / Math.min(naturalWidth, naturalHeight))
  const scale = limitCanvasScale(naturalWidth, naturalHeight, wantedScale)
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d')!
  canvas.width = Math.floor(naturalWidth * scale)
  canvas.height = Math.floor(naturalHeight * scale)
  // Transparent areas would become black.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(image, 0, 0, canvas.width, canvas.height)
  const jpeg = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', JPEG_QUALITY))
  // iOS limits the memory of all canvases together, and frees it only now.
  canvas.width = 0
  canvas.height = 0
  return jpeg
}
