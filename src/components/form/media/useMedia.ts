import { computed, shallowRef } from 'vue'
import { RequestError } from '@/apis/http'
import { MAX_PICTURES } from '@/apis/records/circle'
import { useAction } from '@/composables'
import type { LocalFile } from '@/platform/files'
import { pickImages, pickVideo, type MediaSource } from '@/platform/mediaPicker'
import { chooseMediaSource } from './mediaSource'
import { showPickError } from './pickPhoto'
import { uploadInOrder } from './uploadInOrder'
import { useMediaItems, type MediaItem } from './useMediaItems'

const MB = 1024 * 1024

const MEDIA_KINDS = {
  picture: {
    maxCount: MAX_PICTURES,
    pick: (source: MediaSource, count: number) => pickImages({ source, count }),
    // A picture of exactly 30 MB is too large, while a video may have exactly 300 MB.
    isSizeAllowed: (file: LocalFile) => file.size < 30 * MB,
    tooLargeMessage: '单图大小不超过30M',
    preparingMessage: '图片处理中，请稍候',
  },
  video: {
    maxCount: 1,
    pick: (source: MediaSource) => pickVideo(source),
    isSizeAllowed: (file: LocalFile) => file.size <= 300 * MB,
    tooLargeMessage: '视频大小不超过300M',
    preparingMessage: '视频处理中，请稍候',
  },
}

interface MediaOptions {
  /** Runs before each pick, for instance to require a login. If it returns false, nothing is picked. */
  beforePick?: () => boolean | Promise<boolean>
  /**
   * Tells why the app needs the album. With this text, the app offers to open the phone's settings as soon as the user
   * denies the permission. Without it, the app does so only if the user has denied the permission for good.
   */
  albumDeniedMessage?: string
}

export type MediaPicker = ReturnType<typeof useMedia>

/**
 * Up to `MAX_PICTURES` pictures from camera or album, which `MediaGrid` shows.
 *
 *     const pictures = usePictures({ beforePick: () => requireLoginAndPhoneNumber() })
 *     const imgList = await pictures.upload()
 */
export const usePictures = (options: MediaOptions = {}) => useMedia('picture', options)

/** One video from camera or album. It works like `usePictures`. */
export const useVideo = (options: MediaOptions = {}) => useMedia('video', options)

function useMedia(kind: keyof typeof MEDIA_KINDS, { beforePick = () => true, albumDeniedMessage }: MediaOptions) {
  const { maxCount, pick, preparingMessage } = MEDIA_KINDS[kind]
  const { items, files, addItems, removeItem } = useMediaItems(MEDIA_KINDS[kind])
  const remainingCount = computed(() => maxCount - items.value.length)
  /** Tells the user to wait, while the phone is still preparing a file. */
  const notReadyMessage = computed(() => (files.value.length < items.value.length ? preparingMessage : undefined))
  const currentUpload = shallowRef<Promise<string[]>>()
  const isUploading = computed(() => Boolean(currentUpload.value))

  // `useAction` ignores further taps while this runs. Picking isn't part of it, because some pickers never settle if
  // the user closes them without a choice.
  const chooseSource = useAction(async () => {
    if (!(await beforePick())) return undefined
    return chooseMediaSource(albumDeniedMessage)
  })

  return {
    kind,
    items,
    files,
    remainingCount,
    notReadyMessage,
    isUploading,

    /**
     * Lets the user pick files. They are in the list immediately, and can be uploaded when the phone has prepared them.
     */
    async add() {
      if (!remainingCount.value || isUploading.value) return
      const source = await chooseSource()
      if (!source) return
      try {
        await addItems(await pick(source, remainingCount.value))
      } catch {
        showPickError()
      }
    },

    /** Does nothing during an upload, which needs all files. */
    remove(item: MediaItem) {
      if (!isUploading.value) removeItem(item)
    },

    /** Returns the URLs in the order of the list. Throws `notReadyMessage` if there is one. */
    async upload(signal?: AbortSignal): Promise<string[]> {
      if (notReadyMessage.value) throw new RequestError(notReadyMessage.value)
      // A second call during an upload waits for the same upload.
      currentUpload.value ??= uploadInOrder(files.value, signal).finally(() => {
        currentUpload.value = undefined
      })
      return currentUpload.value
    },
  }
}
