import type { CampCourseRecord } from '@/apis/records/lessons'
import { zarvicCourseDetail } from '@/apis/study'
import { TRAINING } from '@/store/player/kinds'
import { ownShareState, READING_MS, sharerOf } from '../camps'
import { linkTo, WITHDRAWN, type DetailKind, type Opened } from './kind'
import { assistantOf, groupOf } from './lesson'

export const campOf = ({ query, record }: Opened<CampCourseRecord>) => query.trainingId || record?.trainingId || 0

export const campLesson: DetailKind<CampCourseRecord> = {
  path: 'pages/home/zarvicTrainingDetail/ZarvicTrainingDetail',
  ids: ['id'],
  load(opened) {
    const sharer = sharerOf(opened.query)
    return zarvicCourseDetail({
      courseId: opened.id,
      trainingId: campOf(opened),
      ...(sharer && { shareUserId: sharer.id, shareState: sharer.state }),
    })
  },
  lessonOf: (record) => ({
    title: record.courseTitle,
    picture: record.detailImgUrl,
    film: record.playAddressVideo ? { address: record.playAddressVideo, poster: record.videoImg } : undefined,
    publisher: { name: record.lecturerName, logo: record.lecturerHeadImgUrl, time: record.createTime },
    group: groupOf(record.attention, record.unconcernImage),
    sound: { resourceAddress: record.playAddress, audioDuration: record.duration, trainingId: record.trainingId },
    texts: [{ html: record.content }],
    assistant: record.showRecommend ? assistantOf(record) : undefined,
    black: record.black,
    words: { title: record.courseTitle, content: record.shareDescribe, logo: record.shareImgUrl },
  }),
  reloads: 'onReturn',
  withdrawn: { ...WITHDRAWN, ms: READING_MS },
  leavesOn: () => true,
  play: TRAINING,
  board: '热门评论',
  posts: { type: 3, resourceType: 8 },
  write: { title: '写留言', type: 'course', more: () => ({ types: 'zarvic' }) },
  shared(opened) {
    const { id, record } = opened
    const trainingId = campOf(opened)
    return {
      path: linkTo(campLesson.path, { id, trainingId, shareState: ownShareState() }),
      training: { trainingId, stageId: record?.stageId, courseId: id },
    }
  },
}
