import { ref } from 'vue'
import { completeCourse } from '@/apis/listening'
import type { CourseRecord } from '@/apis/records/lessons'
import { useAction } from '@/composables'
import { onUnload } from '@/navigation'

const MIN_REPORTED_SECONDS = 60

/**
 * Reports how long the user has watched the video of a free course. The page calls `reportWatchTime` when the video has
 * ended. When the user leaves the page, that happens by itself.
 */
export function useWatchTimeReport(getCourse: () => CourseRecord | undefined, isVideoVisible: () => boolean) {
  /** The position of the video. */
  const watchedSeconds = ref(0)

  const reportWatchTime = useAction(
    async () => {
      const { courseId, columnId, courseBeFree, videoDuration = 0 } = getCourse() ?? {}
      const seconds = watchedSeconds.value
      if (!courseId || !columnId || !courseBeFree) return
      if (!isVideoVisible() || seconds < MIN_REPORTED_SECONDS) return

      const isComplete = videoDuration > 0 && seconds >= videoDuration - 1
      const studyTime = isComplete ? videoDuration : seconds
      const fields = { columnId, courseId, type: 2, studyTime, fullStudy: isComplete ? 1 : 0 }
      await completeCourse(fields, { ignoreToast: true })
      watchedSeconds.value = 0
    },
    { quiet: true },
  )
  onUnload(() => reportWatchTime())

  return { watchedSeconds, reportWatchTime }
}
