import { computed, onScopeDispose, shallowRef } from 'vue'
import { toast } from '@/platform/feedback'
import { releaseLocalFile, type LocalFile } from '@/platform/files'
import type { PickedMedia } from '@/platform/mediaPicker'
import { showPickError } from './pickPhoto'
import type { UploadableFile } from './uploadInOrder'

/**
 * A picked picture or video. It is in the list immediately. Its `file` is missing until `prepare` has finished: the
 * phone first copies and shrinks what the user has picked, which may take some seconds.
 */
export interface MediaItem extends PickedMedia {
  key: number
  file?: UploadableFile
}

interface MediaLimits {
  maxCount: number
  isSizeAllowed(file: LocalFile): boolean
  tooLargeMessage: string
}

let lastKey = 0

/** The list of the pictures or videos that the user has picked. It prepares their files one after the other. */
export function useMediaItems({ maxCount, isSizeAllowed, tooLargeMessage }: MediaLimits) {
  const items = shallowRef<readonly MediaItem[]>([])
  /** The files that are ready, in the order of the list. */
  const files = computed(() => items.value.map(({ file }) => file).filter((file) => file !== undefined))

  let isUnmounted = false
  const failsSilently = true // Without a component, as in tests, nothing is ever unmounted.
  onScopeDispose(() => {
    isUnmounted = true
  }, failsSilently)
  let itemInPreparation: MediaItem | undefined

  /**
   * Adds the items, and prepares them. If an earlier item is still being prepared, this resolves immediately, and the
   * new items are prepared after it.
   */
  async function addItems(pickedMedia: PickedMedia[]) {
    const newItems = pickedMedia.map(({ prepare }) => ({ key: ++lastKey, prepare }))
    // If the user has opened two pickers, these may return too many items together.
    items.value = [...items.value, ...newItems].slice(0, maxCount)
    await prepareRemainingItems()
  }

  /** Prepares the items one after the other: nine large photos at once are too much for a cheap phone. */
  async function prepareRemainingItems(): Promise<void> {
    const next = items.value.find(({ file }) => !file)
    if (!next || isUnmounted) return
    if (next === itemInPreparation) return // Another call is preparing this item, and goes on with the others.
    itemInPreparation = next
    const file = await next.prepare().catch(() => undefined)
    finishPreparation(next, file)
    await prepareRemainingItems()
  }

  /**
   * Adds the prepared file to its item, or removes the item if that isn't possible. `file` is missing if the phone
   * couldn't prepare the item.
   */
  function finishPreparation(item: MediaItem, file: LocalFile | undefined) {
    const isStillNeeded = !isUnmounted && items.value.includes(item)
    if (!isStillNeeded) {
      if (file) releaseLocalFile(file.path)
    } else if (!file) {
      discardItem(item)
      showPickError()
    } else if (!isSizeAllowed(file)) {
      discardItem(item)
      releaseLocalFile(file.path)
      toast(tooLargeMessage)
    } else {
      items.value = items.value.map((other) => (other === item ? { ...item, file } : other))
    }
  }

  function discardItem(item: MediaItem) {
    items.value = items.value.filter((other) => other !== item)
    if (item.file) releaseLocalFile(item.file.path)
  }

  function removeItem(item: MediaItem) {
    discardItem(item)
    // The removed item may be one whose preparation never ends. The next one must not wait for it.
    void prepareRemainingItems()
  }

  return { items, files, addItems, removeItem }
}
