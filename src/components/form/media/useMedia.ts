import { computed, getCurrentScope, shallowRef } from 'vue'
import { RequestError } from '@/apis/http'
import { useAction } from '@/habits'
import { toast } from '@/platform/feedback'
import { releaseFile, type LocalFile } from '@/platform/files'
import { pickImages, pickVideo, type Chosen, type MediaSource } from '@/platform/mediaPicker'
import { askSource } from './mediaSource'
import { pickingFailed, uploadInOrder, type Picked } from './picked'

const MB = 1024 * 1024

const KINDS = {
  picture: {
    most: 9,
    pick: (source: MediaSource, count: number) => pickImages({ source, count }),
    fits: (file: LocalFile) => file.size < 30 * MB,
    tooBig: '单图大小不超过30M',
    notReady: '图片处理中，请稍候',
  },
  video: {
    most: 1,
    pick: (source: MediaSource) => pickVideo(source),
    fits: (file: LocalFile) => file.size <= 300 * MB,
    tooBig: '视频大小不超过300M',
    notReady: '视频处理中，请稍候',
  },
}

interface MediaOptions {
  /** Asked before each pick, such as for a login. */
  gate?: () => boolean | Promise<boolean>
  /** With it, even a first refusal of the album shows the way to the settings, in these words. */
  albumNotice?: string
}

/** What was chosen has its place at once, and its file when that is ready. */
interface Place {
  key: number
  prepare: Chosen
  file?: Picked
}
let lastKey = 0

function useMedia(kind: keyof typeof KINDS, { gate = () => true, albumNotice }: MediaOptions) {
  const { most, pick, fits, tooBig, notReady } = KINDS[kind]
  const places = shallowRef<readonly Place[]>([])
  const files = computed(() => places.value.flatMap(({ file }) => file ?? []))
  const room = computed(() => most - places.value.length)
  /** Why nothing can be sent yet, in words for the member. */
  const hindrance = computed(() => (files.value.length < places.value.length ? notReady : undefined))
  const sending = shallowRef<Promise<string[]>>()
  const uploading = computed(() => Boolean(sending.value))

  // Only the question is locked: some pickers never answer when they are left without a choice.
  const chooseSource = useAction(async () => ((await gate()) ? askSource(albumNotice) : undefined))

  async function add() {
    const source = room.value && !uploading.value ? await chooseSource() : undefined
    if (!source) return
    const chosen = (await pick(source, room.value).catch(pickingFailed)) ?? []
    places.value = [...places.value, ...chosen.map((prepare) => ({ key: ++lastKey, prepare }))].slice(0, most)
    await prepareNext()
  }

  const scope = getCurrentScope()
  const isLeft = () => scope?.active === false
  let preparing: Place | undefined
  /** One after the other: nine large photos at once are too much for a cheap phone. */
  async function prepareNext(): Promise<void> {
    const next = places.value.find(({ file }) => !file)
    if (!next || next === preparing || isLeft()) return
    preparing = next
    const file = await next.prepare().catch(() => undefined)
    if (isLeft() || !places.value.includes(next)) {
      if (file) releaseFile(file.path)
    } else if (file && fits(file)) {
      places.value = places.value.map((one) => (one === next ? { ...next, file } : one))
    } else {
      drop(next)
      if (file) toast(tooBig)
      else pickingFailed()
    }
    await prepareNext()
  }

  function drop(place: Place) {
    places.value = places.value.filter((one) => one !== place)
    if (place.file) releaseFile(place.file.path)
  }
  function remove(place: Place) {
    if (uploading.value) return
    drop(place)
    void prepareNext() // the one that is taken away may be one that never gets ready
  }

  async function upload(signal?: AbortSignal): Promise<string[]> {
    if (hindrance.value) throw new RequestError(hindrance.value)
    return (sending.value ??= uploadInOrder(files.value, signal).finally(() => {
      sending.value = undefined
    }))
  }

  return { kind, places, files, room, hindrance, uploading, add, remove, upload }
}

export type Media = ReturnType<typeof useMedia>

/**
 * Up to nine pictures from camera or album; `MediaGrid` draws them. `upload` answers their addresses, in their order, and
 * fails while one isn't ready; `hindrance` tells so before.
 *
 *     const pictures = usePictures({ gate: () => passGate() })
 *     const publish = useHandIn({ send: async (_, signal) => savePost({ imgList: await pictures.upload(signal) }), … })
 */
export const usePictures = (options: MediaOptions = {}) => useMedia('picture', options)

/** The same for one video. */
export const useVideo = (options: MediaOptions = {}) => useMedia('video', options)
