/**
 * Lets the user pick photos or videos from the album or the camera. If the user picks none, the result is an empty
 * list. Some pickers don't report that, and the promise stays pending, so never block the page while the user picks.
 */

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
  /** Makes large photos and videos smaller. Browsers can't do that with videos. */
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

export const pickImages = ({ count = 9, source, compressed = true }: ImageOptions = {}) =>
  pickMedia({ kind: 'image', count, source, compressed })

/** Lets the user pick one video. */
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
  const owner = getFileOwner()
  const files = await showFileInput(kind, count, source)
  // Browsers can't limit the number of files.
  if (files.length > count) {
    const unit = kind === 'image' ? '张图片' : '个视频'
    toast(`最多选择${count}${unit}`)
  }
  const mustShrink = kind === 'image' && compressed
  return files.slice(0, count).map((file) => ({
    async prepare() {
      const preparedFile = mustShrink ? await shrinkImage(file) : file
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
