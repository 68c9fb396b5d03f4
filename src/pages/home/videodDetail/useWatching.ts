import { ref } from 'vue'
import { addPlayCounts } from '@/apis/listening'
import { onShow, onUnload } from '@/navigation'
import { reportTask } from '@/services/campaign'
import { cancelTimer, pageDwellTime, upStudentTime } from '@/services/studyTime'
import { pause } from '@/store/player'

/** What the server learns of a long video: each viewing, its end, and the time on its page. */
export function useWatching(videoId: string) {
  /** Whole seconds. */
  const position = ref(0)

  // The time runs on under other pages: who reads the messages about a video is still studying it.
  onShow(() => {
    pageDwellTime()
    pause()
  })
  onUnload(cancelTimer)

  return {
    position,
    /** Going on after a pause is no new viewing. */
    started() {
      if (position.value < 1) addPlayCounts({ pkId: videoId, type: 'video' }).catch(() => undefined)
    },
    ended() {
      reportTask('videoWatch')
      void upStudentTime(videoId, 'video')
      position.value = 0
    },
  }
}
