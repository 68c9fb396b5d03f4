import { computed, shallowRef } from 'vue'
import { useAction } from '@/habits'
import { toast } from '@/platform/feedback'
import { releaseFile, type LocalFile } from '@/platform/files'
import { pickImages, pickVideo, type MediaSource } from '@/platform/mediaPicker'
import { askSource } from './mediaSource'
import { pickingFailed, uploadInOrder, type Picked } from './picked'

const MB = 1024 * 1024

const KINDS = {
  picture: {
    most: 9,
    pick: (source: MediaSource, count: number) => pickImages({ source, count }),
    fits: (file: LocalFile) => file.size < 30 * MB,
    tooBig: '单图大小不超过30M',
  },
  video: {
    most: 1,
    pick: (source: MediaSource) => pickVideo(source).then((file) => (file ? [file] : [])),
    fits: (file: LocalFile) => file.size <= 300 * MB,
    tooBig: '视频大小不超过300M',
  },
}

interface MediaOptions {
  /** Asked before each pick, such as for a login. */
  gate?: () => boolean | Promise<boolean>
  /** With it, even a first refusal of the album shows the way to the settings, in these words. */
  albumNotice?: string
}

function useMedia(kind: keyof typeof KINDS, { gate = () => true, albumNotice }: MediaOptions) {
  const { most, pick, fits, tooBig } = KINDS[kind]
  const files = shallowRef<readonly Picked[]>([])
  const room = computed(() => most - files.value.length)
  const sending = shallowRef<Promise<string[]>>()
  const uploading = computed(() => Boolean(sending.value))

  // Only the question is locked: some pickers never answer when they are left without a choice.
  const chooseSource = useAction(async () => ((await gate()) ? askSource(albumNotice) : undefined))

  async function add() {
    const source = room.value && !uploading.value ? await chooseSource() : undefined
    if (!source) return
    const picked = (await pick(source, room.value).catch(pickingFailed)) ?? []
    if (!picked.every(fits)) toast(tooBig)
    files.value = [...files.value, ...picked.filter(fits)].slice(0, most)
  }

  function remove(file: Picked) {
    if (uploading.value) return
    files.value = files.value.filter((one) => one !== file)
    releaseFile(file.path)
  }

  const upload = (signal?: AbortSignal) =>
    (sending.value ??= uploadInOrder(files.value, signal).finally(() => {
      sending.value = undefined
    }))

  /** The next `upload` sends every file again. */
  function forgetUploads() {
    for (const file of files.value) delete file.address
  }

  return { kind, files, room, uploading, add, remove, upload, forgetUploads }
}

export type Media = ReturnType<typeof useMedia>

/**
 * Up to nine pictures from camera or album; `MediaGrid` draws them. `upload` answers their addresses, in their order.
 *
 *     const pictures = usePictures({ gate: () => passGate() })
 *     const publish = useHandIn({ send: async (_, signal) => savePost({ imgList: await pictures.upload(signal) }), … })
 */
export const usePictures = (options: MediaOptions = {}) => useMedia('picture', options)

/** The same for one video. */
export const useVideo = (options: MediaOptions = {}) => useMedia('video', options)
