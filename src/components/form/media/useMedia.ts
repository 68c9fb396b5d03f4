import { computed, getCurrentScope, shallowRef } from 'vue'
import { RequestError } from '@/apis/http'
import { useAction } from '@/composables'
import { toast } from '@/platform/feedback'
import { releaseLocalFile, type LocalFile } from '@/platform/files'
import { pickImages, pickVideo, type MediaSource, type PickedMedia } from '@/platform/mediaPicker'
import { chooseMediaSource } from './mediaSource'
import { showPickError, uploadInOrder, type PickedFile } from './picked'

const MB = 1024 * 1024

const KINDS = {
  picture: {
    maxCount: 9,
    pick: (source: MediaSource, count: number) => pickImages({ source, count }),
    isSizeAllowed: (file: LocalFile) => file.size < 30 * MB,
    tooLarge: '单图大小不超过30M',
    notReady: '图片处理中，请稍候',
  },
  video: {
    maxCount: 1,
    pick: (source: MediaSource) => pickVideo(source),
    isSizeAllowed: (file: LocalFile) => file.size <= 300 * MB,
    tooLarge: '视频大小不超过300M',
    notReady: '视频处理中，请稍候',
  },
}

interface MediaOptions {
  /** Runs before each pick, for instance to ask for a login. If it returns false, nothing is picked. */
  canAdd?: () => boolean | Promise<boolean>
  /**
   * Tells why the app needs the album. With this text the user is offered the phone's settings as soon as they deny the
   * permission for the first time. Without it, that happens only once they have denied it for good.
   */
  albumDeniedMessage?: string
}

/**
 * A picked picture or video. It is in the list at once. Its `file` is missing until `prepare` has finished: the phone
 * first copies and shrinks what the user has picked, which may take some seconds.
 */
interface MediaItem extends PickedMedia {
  key: number
  file?: PickedFile
}

export type Media = ReturnType<typeof useMedia>

/**
 * Up to nine pictures from camera or album, which `MediaGrid` shows. `upload` returns their addresses in the same
 * order. It throws while a picture isn't ready yet; `notReadyMessage` is the text for the user in this case.
 *
 *     const pictures = usePictures({ canAdd: () => requireLoginAndPhone() })
 *     const publish = useSubmission({ send: async (_, signal) => savePost({ imgList: await pictures.upload(signal) }), … })
 */
export const usePictures = (options: MediaOptions = {}) => useMedia('picture', options)

/** Like `usePictures`, but for one video. */
export const useVideo = (options: MediaOptions = {}) => useMedia('video', options)

let lastKey = 0

function useMedia(kind: keyof typeof KINDS, { canAdd = () => true, albumDeniedMessage }: MediaOptions) {
  const { maxCount, pick, isSizeAllowed, tooLarge, notReady } = KINDS[kind]
  const items = shallowRef<readonly MediaItem[]>([])
  const files = computed(() => items.value.flatMap(({ file }) => file ?? []))
  const remainingCount = computed(() => maxCount - items.value.length)
  const notReadyMessage = computed(() => (files.value.length < items.value.length ? notReady : undefined))
  const currentUpload = shallowRef<Promise<string[]>>()
  const isUploading = computed(() => Boolean(currentUpload.value))

  // Only the choice of the source is locked against a second tap, not the picking: some pickers never settle if the
  // user closes them without a choice.
  const chooseSource = useAction(async () => {
    if (!(await canAdd())) return undefined
    return chooseMediaSource(albumDeniedMessage)
  })

  async function add() {
    if (!remainingCount.value || isUploading.value) return
    const source = await chooseSource()
    if (!source) return
    const picked = await pick(source, remainingCount.value).catch(showPickError)
    const newItems = (picked ?? []).map(({ prepare }) => ({ key: ++lastKey, prepare }))
    items.value = [...items.value, ...newItems].slice(0, maxCount)
    await prepareNext()
  }

  const scope = getCurrentScope()
  const isUnmounted = () => scope?.active === false
  let itemInPreparation: MediaItem | undefined

  /** Prepares the items one after the other: nine large photos at once are too much for a cheap phone. */
  async function prepareNext(): Promise<void> {
    const next = items.value.find(({ file }) => !file)
    if (!next || next === itemInPreparation || isUnmounted()) return
    itemInPreparation = next
    const file = await next.prepare().catch(() => undefined)
    finishPreparation(next, file)
    await prepareNext()
  }

  /** `file` is missing if the phone couldn't prepare the item. */
  function finishPreparation(item: MediaItem, file: LocalFile | undefined) {
    const isStillNeeded = !isUnmounted() && items.value.includes(item)
    if (!isStillNeeded) {
      if (file) releaseLocalFile(file.path)
    } else if (file && isSizeAllowed(file)) {
      items.value = items.value.map((other) => (other === item ? { ...item, file } : other))
    } else {
      discard(item)
      if (file) toast(tooLarge)
      else showPickError()
    }
  }

  function discard(item: MediaItem) {
    items.value = items.value.filter((other) => other !== item)
    if (item.file) releaseLocalFile(item.file.path)
  }

  function remove(item: MediaItem) {
    if (isUploading.value) return
    discard(item)
    // The removed item may be one whose preparation never ends. The next one must not wait for it.
    void prepareNext()
  }

  async function upload(signal?: AbortSignal): Promise<string[]> {
    if (notReadyMessage.value) throw new RequestError(notReadyMessage.value)
    // A second call during an upload waits for the same upload.
    currentUpload.value ??= uploadInOrder(files.value, signal).finally(() => {
      currentUpload.value = undefined
    })
    return currentUpload.value
  }

  return { kind, items, files, remainingCount, notReadyMessage, isUploading, add, remove, upload }
}
