import { fittingScale } from '@/utils/canvas'
import { bridge } from './bridge'
import { toast } from './feedback'
import { fileKeeper, type LocalFile } from './files'

/**
 * Photos and films from the album or the camera. Who leaves the picker without a choice gets an empty list, and from
 * some pickers never an answer: nothing may wait for it.
 */

export type MediaSource = 'album' | 'camera'
interface Wish {
  kind: 'image' | 'video'
  count: number
  /** Without it the member may take either. */
  source?: MediaSource
  compressed: boolean
}
/** Makes one of the chosen ready to be shown and sent, which may take a while. */
export type Chosen = () => Promise<LocalFile>

declare module './bridge' {
  interface BridgeCalls {
    /** Answers a name for each as soon as they are chosen. */
    pickMedia: { send: Wish; answer: string[] }
    /** Converts the one of this name. */
    prepareMedia: { send: string; answer: LocalFile }
  }
}

export const pickImages = ({ count = 9, source, compressed = true }: Partial<Omit<Wish, 'kind'>> = {}) =>
  pick({ kind: 'image', count, source, compressed })

export const pickVideo = (source?: MediaSource) => pick({ kind: 'video', count: 1, source, compressed: true })

async function pick(wish: Wish): Promise<Chosen[]> {
  const phone = bridge()
  if (phone) return (await phone.call('pickMedia', wish)).map((name) => () => phone.call('prepareMedia', name))
  const keep = fileKeeper()
  const files = await chooseFiles(wish)
  // A browser lets people choose as many as they like.
  if (files.length > wish.count) toast(`最多选择${wish.count}${wish.kind === 'image' ? '张图片' : '个视频'}`)
  const shrinks = wish.kind === 'image' && wish.compressed
  return files.slice(0, wish.count).map((file) => async () => keep(shrinks ? await shrink(file) : file))
}

const chooseFiles = ({ kind, count, source }: Wish) =>
  new Promise<File[]>((done) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = `${kind}/*`
    input.multiple = count > 1 && source !== 'camera'
    if (source === 'camera') input.capture = 'environment'
    input.onchange = () => done([...(input.files ?? [])])
    input.oncancel = () => done([])
    input.click()
  })

/** A long screenshot has to stay readable, so the shorter side counts. */
const SHORTER_SIDE = 1440
const GROUND = '#fff'

/** A photo in the size that a phone's screen needs. What can't be drawn or wouldn't get smaller stays as it is. */
async function shrink(file: File): Promise<File> {
  if (file.type === 'image/gif') return file
  const image = new Image()
  const path = URL.createObjectURL(file)
  try {
    // Not `decode()`: browsers would do so once more for the canvas.
    await new Promise((loaded, failed) => Object.assign(image, { onload: loaded, onerror: failed, src: path }))
    const { naturalWidth: width, naturalHeight: height } = image
    const scale = fittingScale(width, height, Math.min(1, SHORTER_SIDE / Math.min(width, height)))
    const canvas = document.createElement('canvas')
    const pen = canvas.getContext('2d')!
    canvas.width = Math.floor(width * scale)
    canvas.height = Math.floor(height * scale)
    pen.fillStyle = GROUND // JPEG knows no transparency
    pen.fillRect(0, 0, canvas.width, canvas.height)
    pen.drawImage(image, 0, 0, canvas.width, canvas.height)
    const small = await new Promise<Blob | null>((drawn) => canvas.toBlob(drawn, 'image/jpeg', 0.82))
    canvas.width = canvas.height = 0 // iOS counts it against the app until then
    return small && small.size < file.size
      ? new File([small], file.name.replace(/(\.\w+)?$/, '.jpg'), { type: small.type })
      : file
  } catch {
    return file
  } finally {
    URL.revokeObjectURL(path)
  }
}
