import { ref } from 'vue'
import { addPlayCounts } from '@/apis/reports'
import { onShow, onUnload } from '@/navigation'
import { reportTask } from '@/services/campaign'
import { cancelTimer, pageDwellTime, upStudentTime } from '@/services/studyTime'
import { pause as pauseAudioPlayer } from '@/store/player'

/**
 * Tells the server that the user plays a video, that they have watched it to the end, and how long they stay on its
 * page.
 */
export function useVideoReports(videoId: string) {
  /** The position of the video in whole seconds. */
  const position = ref(0)

  onShow(() => {
    pageDwellTime()
    pauseAudioPlayer()
  })
  // Not in `onHide`, because time on pages above this one counts too. The user may write a message about the video
  // there.
  onUnload(cancelTimer)

  return {
    position,
    onPlay() {
      const isContinued = position.value >= 1
      // If the report fails, only the play count is too low.
      if (!isContinued) addPlayCounts({ pkId: videoId, type: 'video' }).catch(() => undefined)
    },
    onEnded() {
      void reportTask('videoWatch')
      void upStudentTime(videoId, 'video')
      position.value = 0
    },
  }
}
