import { zarvicCourseDetail } from '@/apis/camps'
import type { CampLessonDetail } from '@/apis/records/camps'
import { POST_LESSON_TYPE } from '@/apis/records/circle'
import { ITEM_TYPE } from '@/apis/records/player'
import { buildLink } from '@/navigation'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { getShareState, getSharer } from '../camps'
import { toAssistant, toStudyGroup } from './lesson'
import { LESSON_WITHDRAWN_NOTICE, type LessonContext, type LessonKind } from './lessonKind'

/** Returns the id of the training camp to which the lesson belongs, or 0 as long as it is unknown. */
export function getCampId({ query, record }: LessonContext<CampLessonDetail>): number {
  // A link that was shared while the id was unknown contains a 0.
  const idInLink = Number(query.trainingId)
  return idInLink || record?.trainingId || 0
}

/** A lesson of a training camp. The server calls it a "course", and the camp a "training" or "zarvic". */
export const campLessonKind: LessonKind<CampLessonDetail> = {
  path: 'pages/home/zarvicTrainingDetail/ZarvicTrainingDetail',
  idParams: ['id'],
  load(context) {
    const sharer = getSharer(context.query)
    return zarvicCourseDetail({
      courseId: context.id,
      trainingId: getCampId(context),
      shareUserId: sharer?.id,
      shareState: sharer?.state,
    })
  },
  toLesson: (record) => ({
    title: record.courseTitle,
    picture: record.detailImgUrl,
    video: record.playAddressVideo ? { fileUrl: record.playAddressVideo, poster: record.videoImg } : undefined,
    publisher: { name: record.lecturerName, logo: record.lecturerHeadImgUrl, publishedAt: record.createTime },
    studyGroup: toStudyGroup({ hasJoined: record.attention, qrCode: record.unconcernImage }),
    audio: { resourceAddress: record.playAddress, audioDuration: record.duration, trainingId: record.trainingId },
    sections: [{ html: record.content }],
    assistant: record.showRecommend ? toAssistant(record) : undefined,
    isUserBlacklisted: record.black,
    sharePreview: { title: record.courseTitle, content: record.shareDescribe, logo: record.shareImgUrl },
  }),
  reloadsOnReturn: true,
  withdrawnNotice: { ...LESSON_WITHDRAWN_NOTICE, delayMs: MESSAGE_READING_MS },
  opensHomeOnRejection: () => true, // Whatever the code is.
  itemType: ITEM_TYPE.CAMP_LESSON,
  boardTitle: '热门评论',
  posts: { lessonType: POST_LESSON_TYPE.CAMP_LESSON },
  // The page for writing recognizes camp lessons by `types`, which is a parameter besides `type`.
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
