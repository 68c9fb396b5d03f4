import { ref } from 'vue'
import { completeCourse } from '@/apis/listening'
import type { CourseRecord } from '@/apis/records/lessons'
import { useAction } from '@/habits'
import { onUnload } from '@/navigation'

const SHORTEST = 60

/** How much of a free course's film was watched: told when it ends and when the page is left. `shown`: nothing lies over the film. */
export function useLearningRecord(course: () => CourseRecord | undefined, shown: () => boolean) {
  /** Seconds. */
  const watched = ref(0)

  const report = useAction(
    async () => {
      const { courseId, columnId, courseBeFree, videoDuration = 0 } = course() ?? {}
      const seconds = watched.value
      if (!courseBeFree || !shown() || seconds < SHORTEST || !columnId || !courseId) return
      const whole = videoDuration > 0 && seconds >= videoDuration - 1
      await completeCourse(
        { columnId, courseId, type: 2, studyTime: whole ? videoDuration : seconds, fullStudy: whole ? 1 : 0 },
        { ignoreToast: true },
      )
      watched.value = 0
    },
    { quiet: true },
  )
  onUnload(() => report())

  return { watched, report }
}
