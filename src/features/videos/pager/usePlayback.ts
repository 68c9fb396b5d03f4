import { onScopeDispose, ref, watch, type Ref } from 'vue'
import { addPlayCounts } from '@/apis/reports'
import { useVideoSource } from '@/components/video/useVideoSource'
import { runWhilePageVisible } from '@/composables'
import { usePage } from '@/navigation'
import { upStudentTime as reportCompletion } from '@/services/studyTime'
import { isAvailable, type Video, type VideoList } from '../video'

/** A video only starts after the animation of the swipe. */
const START_DELAY_AFTER_SWIPE_MS = 300

/** Leaves the page more time to open. */
const FIRST_START_DELAY_MS = 500

/** After a play was counted, the same video isn't counted again before this time is over. */
const MIN_PLAY_COUNT_INTERVAL_MS = 1500

/** What has happened to the current video since the user swiped to it. */
const createProgress = () => ({
  /** Whether the video has played beyond its first frame. Before that, it is loading. */
  hasPlayed: false,
  /** Whether the current loop has begun to play. Each loop counts as a play. */
  hasLoopStarted: false,
  /** Further plays count only from this time on. */
  nextPlayCountAt: 0,
})

/**
 * Plays the pager's current video in a loop, and reports each loop to the server. The same `<video>` plays all videos.
 * Attach the `listeners` to it.
 */
export function usePlayback(
  videoElement: Readonly<Ref<HTMLVideoElement | null>>,
  getVideo: () => Video,
  refreshUrls: VideoList['refreshUrls'],
) {
  const { view } = usePage()
  /** Whether the user has paused the video, or the browser doesn't play it before a tap. */
  const isPaused = ref(false)
  let progress = createProgress()
  let startTimer: ReturnType<typeof setTimeout> | undefined

  const player = useVideoSource(videoElement, () => ({ streamUrl: getVideo().m3u8Url, fileUrl: getVideo().origUrl }), {
    refreshUrls: () => refreshUrls(getVideo()),
    onPlayBlocked() {
      isPaused.value = true
    },
  })

  function play() {
    clearTimeout(startTimer)
    isPaused.value = false
    if (view.isVisible && isAvailable(getVideo())) player.play()
  }

  function togglePlay() {
    if (isPaused.value || player.hasFailed.value) {
      play()
      return
    }
    // While the video is loading, a tap is meant to start it, and not to pause it.
    if (!progress.hasPlayed) return
    isPaused.value = true
    player.pause()
  }

  async function countPlay(videoId: number) {
    // After a swipe, `progress` belongs to the next video, and the response must not change it.
    const countedProgress = progress
    if (Date.now() < countedProgress.nextPlayCountAt) return
    // Nothing else counts before the server has responded. If the request fails, nothing counts before the next swipe.
    countedProgress.nextPlayCountAt = Infinity
    await addPlayCounts({ pkId: videoId, type: 'video' })
    countedProgress.nextPlayCountAt = Date.now() + MIN_PLAY_COUNT_INTERVAL_MS
  }

  watch(
    () => getVideo().key,
    (_, previousKey) => {
      player.pause()
      // Two videos in the list may have the same file. The player doesn't load it again, so it has to be rewound.
      if (videoElement.value?.currentTime) videoElement.value.currentTime = 0
      isPaused.value = false
      progress = createProgress()
      clearTimeout(startTimer)
      const isFirstVideo = previousKey === undefined
      startTimer = setTimeout(play, isFirstVideo ? FIRST_START_DELAY_MS : START_DELAY_AFTER_SWIPE_MS)
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(startTimer))
  // When the user returns to the page, the video plays, even if they had paused it.
  runWhilePageVisible(() => {
    // When the page opens, there is no element yet. Then the timer above starts the video.
    if (videoElement.value) play()
    return player.pause
  })

  // Each loop triggers `playing`, many times `timeupdate`, and `ended`. After a pause, `playing` comes once more.
  const listeners = {
    playing() {
      const video = getVideo()
      // If the loop had started before a pause, it doesn't count again.
      if (isAvailable(video) && !progress.hasLoopStarted) countPlay(video.id).catch(() => undefined)
      progress.hasLoopStarted = true
    },
    timeupdate() {
      // Rewinding also triggers this event, before the video plays.
      if (progress.hasLoopStarted) progress.hasPlayed = true
    },
    // The `<video>` must not have the attribute `loop`, because it would then never trigger this event.
    ended() {
      const video = getVideo()
      if (isAvailable(video)) void reportCompletion(video.id, 'video')
      progress.hasLoopStarted = false
      play()
    },
  }

  return { isPaused, hasFailed: player.hasFailed, togglePlay, listeners }
}
