import { ref } from 'vue'
import type { CourseRecord } from '@/apis/records/lessons'
import { reportCourseProgress } from '@/apis/reports'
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
  /** In seconds. The server expects it as the watch time, even if the user has skipped parts. */
  const videoPosition = ref(0)

  const reportWatchTime = useAction(
    async () => {
      const { courseId, columnId, courseBeFree, videoDuration = 0 } = getCourse() ?? {}
      const watchedSeconds = videoPosition.value
      if (!courseId || !columnId || !courseBeFree) return
      if (!isVideoVisible() || watchedSeconds < MIN_REPORTED_SECONDS) return

      // The position is in whole seconds, so it may stay one below the duration.
      const isComplete = videoDuration > 0 && watchedSeconds >= videoDuration - 1
      const studyTime = isComplete ? videoDuration : watchedSeconds
      const fields = { columnId, courseId, type: VIDEO_REPORT, studyTime, fullStudy: isComplete ? 1 : 0 }
      await reportCourseProgress(fields, { ignoreToast: true })
      videoPosition.value = 0 // Without this, the same time would be reported again when the page closes.
    },
    { quiet: true },
  )
  onUnload(() => reportWatchTime())

  return { videoPosition, reportWatchTime }
}
