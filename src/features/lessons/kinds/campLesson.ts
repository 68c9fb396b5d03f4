import { zarvicCourseDetail } from '@/apis/lessons'
import { POST_LESSON_TYPE } from '@/apis/records/circle'
import type { CampLessonRecord } from '@/apis/records/camps'
import { ITEM_TYPE } from '@/apis/records/player'
import { buildLink } from '@/navigation'
import { getShareState, getSharer, MESSAGE_READING_MS } from '../camps'
import { toAssistant, toStudyGroup } from './lesson'
import { COURSE_WITHDRAWN, type LessonContext, type LessonKind } from './lessonKind'

/** Returns the id of the training camp to which the lesson belongs. The server calls it `trainingId`. */
export const getCampId = ({ query, record }: LessonContext<CampLessonRecord>) =>
  query.trainingId || record?.trainingId || 0

export const campLessonKind: LessonKind<CampLessonRecord> = {
  path: 'pages/home/zarvicTrainingDetail/ZarvicTrainingDetail',
  idParams: ['id'],
  load(context) {
    const sharer = getSharer(context.query)
    return zarvicCourseDetail({
      courseId: context.id,
      trainingId: getCampId(context),
      ...(sharer && { shareUserId: sharer.id, shareState: sharer.state }),
    })
  },
  toLesson: (record) => ({
    title: record.courseTitle,
    picture: record.detailImgUrl,
    video: record.playAddressVideo ? { fileUrl: record.playAddressVideo, poster: record.videoImg } : undefined,
    publisher: { name: record.lecturerName, logo: record.lecturerHeadImgUrl, time: record.createTime },
    studyGroup: toStudyGroup(record.attention, record.unconcernImage),
    audio: { resourceAddress: record.playAddress, audioDuration: record.duration, trainingId: record.trainingId },
    texts: [{ html: record.content }],
    assistant: record.showRecommend ? toAssistant(record) : undefined,
    isBlacklisted: record.black,
    shareTexts: { title: record.courseTitle, content: record.shareDescribe, logo: record.shareImgUrl },
  }),
  reloadsOnReturn: true,
  withdrawnNotice: { ...COURSE_WITHDRAWN, delayMs: MESSAGE_READING_MS },
  leavesOnRejection: () => true,
  itemType: ITEM_TYPE.CAMP_LESSON,
  boardTitle: '热门评论',
  posts: { lessonType: POST_LESSON_TYPE.CAMP_LESSON },
  writePage: { title: '写留言', type: 'course', getParams: () => ({ types: 'zarvic' }) },
  getShareTarget(context) {
    const { id, record } = context
    const campId = getCampId(context)
    return {
      path: buildLink(campLessonKind.path, { id, trainingId: campId, shareState: getShareState() }),
      training: { trainingId: campId, stageId: record?.stageId, courseId: id },
    }
  },
}
