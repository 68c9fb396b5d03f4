import { showDialog, toast } from '@/platform/feedback'
import { openContent } from '@/services/content'
import { playItem } from '@/store/player'
import type { GiftPackage } from './giftPackages'
import type { PackageCourse } from './packageCourses'

const COURSE_LOCKED_MESSAGE =
  '请按照顺序学习课程，完成上节课作业，除了能帮到其他人，还能领到金钥匙，开启下节课的学习哦！'

/** What happens when the user plays or opens a course of a gift package. */
export function usePackageCourseActions(giftPackage: GiftPackage, incrementViewCount: (courseId: number) => void) {
  return {
    /** Plays an unlocked course. The rows of locked courses have no play button. */
    playCourse({ id, hasRecording }: PackageCourse) {
      if (!hasRecording) {
        if (giftPackage.noRecordingMessage) toast(giftPackage.noRecordingMessage)
        return
      }
      incrementViewCount(id)
      // For packages, the server takes "desc" as the order of the list on the page.
      void playItem({ type: giftPackage.playerItemType, id, order: 'desc' })
    },
    openCourse({ id, isLocked }: PackageCourse) {
      if (isLocked) {
        void showDialog({ title: '提示', text: COURSE_LOCKED_MESSAGE, confirmText: '知道了' })
        return
      }
      incrementViewCount(id)
      void openContent(giftPackage.contentKind, id)
    },
  }
}
