import { bridge } from './bridge'
import { cover, toast } from './feedback'
import { keepFile, type LocalFile } from './files'

/** Photos and videos from the album or the camera. Who leaves the picker without a choice gets an empty list. */

export type MediaSource = 'album' | 'camera'
interface Wish {
  kind: 'image' | 'video'
  count: number
  /** Without it the member may take either. */
  source?: MediaSource
  compressed: boolean
}

declare module './bridge' {
  interface BridgeCalls {
    pickMedia: { send: Wish; answer: LocalFile[] }
  }
}

export const pickImages = ({ count = 9, source, compressed = true }: Partial<Omit<Wish, 'kind'>> = {}) =>
  pick({ kind: 'image', count, source, compressed })

export const pickVideo = async (source?: MediaSource): Promise<LocalFile | undefined> =>
  (await pick({ kind: 'video', count: 1, source, compressed: true }))[0]

async function pick(wish: Wish): Promise<LocalFile[]> {
  if (bridge()) return bridge()!.call('pickMedia', wish)
  const files = await chooseFiles(wish)
  // A browser lets people choose as many as they like.
  if (files.length > wish.count) toast(`最多选择${wish.count}${wish.kind === 'image' ? '张图片' : '个视频'}`)
  const taken = files.slice(0, wish.count)
  // Whoever sends before they are ready would send without them.
  return Promise.all(
    taken.map(async (file) => keepFile(wish.kind === 'image' && wish.compressed ? await shrink(file) : file)),
  ).finally(cover('处理中...'))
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
/** Phones give an empty picture for a canvas beyond these. */
const MOST_PIXELS = 16_000_000
const GROUND = '#fff'

/** A photo in the size that a phone's screen needs. What can't be drawn or wouldn't get smaller stays as it is. */
async function shrink(file: File): Promise<File> {
  if (file.type === 'image/gif') return file
  const image = new Image()
  const path = URL.createObjectURL(file)
  image.src = path
  try {
    await image.decode()
    const { naturalWidth: width, naturalHeight: height } = image
    const scale = Math.min(1, SHORTER_SIDE / Math.min(width, height), Math.sqrt(MOST_PIXELS / (width * height)))
    const canvas = document.createElement('canvas')
    const pen = canvas.getContext('2d')!
    canvas.width = Math.floor(width * scale)
    canvas.height = Math.floor(height * scale)
    pen.fillStyle = GROUND // JPEG knows no transparency
    pen.fillRect(0, 0, canvas.width, canvas.height)
    pen.drawImage(image, 0, 0, canvas.width, canvas.height)
    const small = await new Promise<Blob | null>((drawn) => canvas.toBlob(drawn, 'image/jpeg', 0.82))
    return small && small.size < file.size
      ? new File([small], file.name.replace(/(\.\w+)?$/, '.jpg'), { type: small.type })
      : file
  } catch {
    return file
  } finally {
    URL.revokeObjectURL(path)
  }
}
