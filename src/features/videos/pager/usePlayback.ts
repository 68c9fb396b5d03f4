import { onScopeDispose, ref, watch, type Ref } from 'vue'
import { addPlayCounts } from '@/apis/listening'
import { useStream } from '@/components/film/useStream'
import { whileShown } from '@/habits'
import { usePage } from '@/navigation'
import { upStudentTime } from '@/services/studyTime'
import type { Video, VideoList } from '../video'

/** A video starts once the screen has come to rest. */
const AFTER_SWIPE_MS = 300
const AFTER_ARRIVAL_MS = 500
const COUNT_LOCK_MS = 1500

/** Plays the current video round after round in the pager's one element, which gets the listeners `on`. */
export function usePlayback(
  element: Readonly<Ref<HTMLVideoElement | null>>,
  current: () => Video | undefined,
  renew: VideoList['renew'],
) {
  const { view } = usePage()
  /** By the member, or by a browser that wants a tap first. */
  const paused = ref(false)
  /** The video has made progress since it became the current one. */
  let underWay = false
  let roundBegun = false
  let countsAgainAt = 0
  let starter: ReturnType<typeof setTimeout> | undefined

  const stream = useStream(element, () => ({ stream: current()?.m3u8Url, address: current()?.origUrl }), {
    renew: () => renew(current()!),
    onRefused() {
      paused.value = true
    },
  })

  function play() {
    clearTimeout(starter)
    paused.value = false
    if (view.shown && current()?.id) stream.play()
  }

  async function countPlay(pkId: number) {
    if (Date.now() < countsAgainAt) return
    countsAgainAt = Infinity
    await addPlayCounts({ pkId, type: 'video' })
    if (current()?.id === pkId) countsAgainAt = Date.now() + COUNT_LOCK_MS
  }

  watch(
    () => current()?.key,
    (_, before) => {
      stream.pause()
      // Two videos may share a film, which then isn't loaded anew.
      if (element.value?.currentTime) element.value.currentTime = 0
      paused.value = underWay = roundBegun = false
      countsAgainAt = 0
      clearTimeout(starter)
      starter = setTimeout(play, before === undefined ? AFTER_ARRIVAL_MS : AFTER_SWIPE_MS)
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(starter))
  whileShown(() => {
    if (element.value) play()
    return stream.pause
  })

  return {
    paused,
    failed: stream.failed,
    toggle() {
      if (paused.value || stream.failed.value) return play()
      if (!underWay) return
      paused.value = true
      stream.pause()
    },
    on: {
      playing() {
        const id = current()?.id
        if (id && !roundBegun) countPlay(id).catch(() => undefined)
        roundBegun = true
      },
      timeupdate() {
        underWay ||= roundBegun
      },
      // The element's own `loop` would never say that a round is over.
      ended() {
        const id = current()?.id
        if (id) void upStudentTime(id, 'video')
        roundBegun = false
        play()
      },
    },
  }
}
