import { ref } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { completeCourse } from '@/apis/reports'
import { useAction } from '@/composables'
import { onUnload } from '@/navigation'

/** Tells the server that the report is about a video. */
const VIDEO_REPORT = 2
/** Shorter times aren't reported. */
const MIN_REPORTED_SECONDS = 60

/**
 * Reports how long the user has watched the video of a free course. The page calls `reportWatchTime` when the video has
 * ended. When the page closes, the report is sent automatically. A hidden or covered video isn't reported.
 */
export function useWatchTimeReport(getCourse: () => CourseRecord | undefined, isVideoVisible: () => boolean) {
  /** The position of the video. It counts as the time that the user has watched. */
  const watchedSeconds = ref(0)

  const reportWatchTime = useAction(
    async () => {
      const { courseId, columnId, courseBeFree, videoDuration = 0 } = getCourse() ?? {}
      const seconds = watchedSeconds.value
      if (!courseId || !columnId || !courseBeFree) return
      if (!isVideoVisible() || seconds < MIN_REPORTED_SECONDS) return

      // The position is in whole seconds, so it may stay one below the duration.
      const isComplete = videoDuration > 0 && seconds >= videoDuration - 1
      const studyTime = isComplete ? videoDuration : seconds
      const fields = { columnId, courseId, type: VIDEO_REPORT, studyTime, fullStudy: isComplete ? 1 : 0 }
      await completeCourse(fields, { ignoreToast: true })
      watchedSeconds.value = 0
    },
    { quiet: true },
  )
  onUnload(() => reportWatchTime())

  return { watchedSeconds, reportWatchTime }
}
