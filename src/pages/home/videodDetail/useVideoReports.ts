import { ref } from 'vue'
import { addPlayCounts } from '@/apis/reports'
import { onShow, onUnload } from '@/navigation'
import { reportTask } from '@/services/campaign'
import { cancelTimer, pageDwellTime, upStudentTime } from '@/services/studyTime'
import { pause } from '@/store/player'

/**
 * Tells the server that the user plays a video, that they have watched it to the end, and how long they stay on its
 * page.
 */
export function useVideoReports(videoId: string) {
  /** The position of the video in whole seconds. */
  const position = ref(0)

  onShow(() => {
    pageDwellTime()
    // Stops the audio player.
    pause()
  })
  // The time isn't stopped in `onHide`: time on pages above this one counts too, since the user may write a message about
  // the video there.
  onUnload(cancelTimer)

  return {
    position,
    onPlay() {
      const isContinued = position.value >= 1
      if (!isContinued) addPlayCounts({ pkId: videoId, type: 'video' }).catch(() => undefined)
    },
    onEnded() {
      void reportTask('videoWatch')
      void upStudentTime(videoId, 'video')
      position.value = 0
    },
  }
}
