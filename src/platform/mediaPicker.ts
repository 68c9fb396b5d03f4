/** Picking photos and videos from the album or the camera. */

import { callNative, isPackagedApp } from './bridge'
import { shrinkImage } from './browser/shrinkImage'
import { toast } from './feedback'
import { createLocalFile, getFileOwner, type LocalFile } from './files'

export type MediaSource = 'album' | 'camera'

interface ImageOptions {
  /** The largest number of photos that the user may pick. */
  count?: number
  /** By default, the user chooses between the album and the camera. */
  source?: MediaSource
  /** Whether large photos and videos are made smaller. Browsers can't do that with videos. */
  compressed?: boolean
}
interface PickRequest extends ImageOptions {
  kind: 'image' | 'video'
  count: number
}

/** A photo or video that the user has picked. */
export interface PickedMedia {
  /** Makes the file ready to be shown and uploaded, which may take a while. */
  prepare(): Promise<LocalFile>
}

declare module './bridge' {
  interface BridgeCalls {
    /** Returns a name for each picked file, before any is converted. */
    pickMedia(request: PickRequest): string[]
    /** Converts the picked file with this name. */
    prepareMedia(name: string): LocalFile
  }
}

/**
 * Lets the user pick photos. If they pick none, the result is an empty list. Some pickers don't report that, and the
 * promise stays pending, so never block the page while the user picks.
 */
export const pickImages = ({ count = 9, source, compressed = true }: ImageOptions = {}) =>
  pickMedia({ kind: 'image', count, source, compressed })

/** Lets the user pick one video. Like `pickImages`, this may stay pending. */
export const pickVideo = (source?: MediaSource) => pickMedia({ kind: 'video', count: 1, source, compressed: true })

const pickMedia = (request: PickRequest): Promise<PickedMedia[]> =>
  isPackagedApp() ? pickOnPhone(request) : pickInBrowser(request)

async function pickOnPhone(request: PickRequest): Promise<PickedMedia[]> {
  const names = await callNative('pickMedia', request)
  return names.map((name) => ({
    prepare: () => callNative('prepareMedia', name),
  }))
}

async function pickInBrowser({ kind, count, source, compressed }: PickRequest): Promise<PickedMedia[]> {
  const owner = getFileOwner() // Read first, because another page may be on top once the user has picked.
  const files = await showFileInput(kind, count, source)
  // Browsers can't limit the number of files, except to one, as for videos.
  if (files.length > count) toast(`最多选择${count}张图片`)
  const shouldShrink = kind === 'image' && compressed
  return files.slice(0, count).map((file) => ({
    async prepare() {
      const preparedFile = shouldShrink ? await shrinkImage(file) : file
      return createLocalFile(preparedFile, owner)
    },
  }))
}

const showFileInput = (kind: PickRequest['kind'], count: number, source?: MediaSource) =>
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
