import { getAudioDetail, getPublicLectureDetail, getSpecialAudioDetail, getVideoDetail } from '@/apis/lessons'
import { POST_LESSON_TYPE } from '@/apis/records/circle'
import { LECTURE_GONE_ERROR, type AudioRecord, type LectureRecord, type VideoRecord } from '@/apis/records/lessons'
import { ITEM_TYPE } from '@/apis/records/player'
import { buildLink, type Query } from '@/navigation'
import { toAssistant, toCommonLessonFields } from './lesson'
import { LESSON_WITHDRAWN_NOTICE, getListOrder, type LessonKind } from './lessonKind'

const getOrderParam = ({ query }: { query: Query }) => ({ order: getListOrder(query) })

export const audioKind: LessonKind<AudioRecord> = {
  path: 'pages/home/audioDetail/audioDetail',
  idParams: ['audioId'],
  load: ({ id }) => getAudioDetail({ audioId: id }),
  toLesson: (record) => ({
    ...toCommonLessonFields(record),
    title: record.audioTitle,
    picture: record.audioLogo,
    audio: record,
    sections: [{ heading: '音频简介', html: record.audioIntroduction }],
    recommendedReading: record.recommendReadPojoList,
  }),
  withdrawnNotice: LESSON_WITHDRAWN_NOTICE,
  itemType: ITEM_TYPE.AUDIO,
  hasNeighbors: true,
  getNeighborParams: getOrderParam,
  boardTitle: '用户留言',
  posts: { lessonType: POST_LESSON_TYPE.AUDIO },
  writePage: { title: '写留言', type: 'audio' },
  favoriteType: 'audio',
  getShareTarget: ({ id }) => ({
    path: buildLink(audioKind.path, { audioId: id }),
    resource: { resourceId: id, resourceType: POST_LESSON_TYPE.AUDIO },
  }),
}

/** The `pageType` in the query of an audio page that shows a lesson of the learning zone. */
export const LEARNING_ZONE_PAGE_TYPE = 'learningZone'

/**
 * An audio lesson of the learning zone, which prepares users for an exam. It has no recommended reading, and can't be a
 * favorite. It can't be shared either: `audioDetail.vue` removes the share button.
 */
export const learningZoneAudioKind: LessonKind<AudioRecord> = {
  ...audioKind,
  load: ({ id }) => getSpecialAudioDetail({ audioId: id }),
  toLesson: (record) => ({ ...audioKind.toLesson(record), recommendedReading: undefined }),
  getNeighborParams: (context) => ({ ...getOrderParam(context), pageType: LEARNING_ZONE_PAGE_TYPE }),
  favoriteType: undefined,
}

export const lectureKind: LessonKind<LectureRecord> = {
  path: 'pages/home/publicLectureDetail/PublicLectureDetail',
  idParams: ['publicLectureId'],
  load: ({ id }) => getPublicLectureDetail({ publicLectureId: id }),
  toLesson: (record) => ({
    title: record.title,
    picture: record.showImg,
    speaker: { name: record.lectureName, company: record.lectureCompany },
    publisher: { name: record.publisherName, logo: record.publisherLogo, publishedAt: record.createTime },
    audio: { resourceAddress: record.playAddress, resourceDuration: String(record.duration ?? '') },
    sections: [{ html: record.content }],
    previousId: record.pre,
    nextId: record.next,
    assistant: toAssistant(record),
    isFavorite: record.favorites,
    isUserBlacklisted: record.black,
    sharePreview: { title: record.title, content: record.shareDiscript, logo: record.shareImgUrl },
  }),
  withdrawnNotice: LESSON_WITHDRAWN_NOTICE,
  opensHomeOnRejection: (code) => code === LECTURE_GONE_ERROR,
  itemType: ITEM_TYPE.PUBLIC_LECTURE,
  hasNeighbors: true,
  getNeighborParams: getOrderParam,
  boardTitle: '用户留言',
  posts: { lessonType: POST_LESSON_TYPE.LECTURE },
  studyReportType: 'publicLecture',
  writePage: { title: '写留言', type: 'publicLecture' },
  favoriteType: 'publicLecture',
  // The server doesn't count the shares of lectures, so there is no `resource`.
  getShareTarget: ({ id }) => ({ path: buildLink(lectureKind.path, { publicLectureId: id }) }),
}

export const videoKind: LessonKind<VideoRecord> = {
  path: 'pages/home/videodDetail/videodDetail', // Misspelled, but existing links rely on it.
  idParams: ['videoId'],
  load: ({ id }) => getVideoDetail({ videoId: id }),
  toLesson: (record) => ({
    ...toCommonLessonFields(record),
    title: record.videoTitle,
    isFeatured: record.recommended,
    picture: record.videoLogo,
    video: record.resourceAddress ? { fileUrl: record.resourceAddress, poster: record.videoLogo } : undefined,
    sections: [
      { heading: '讲师介绍', html: record.teacherIntroduction },
      { heading: '内容简介', html: record.videoIntroduction },
    ],
  }),
  reloadsOnReturn: true,
  withdrawnNotice: { message: '该视频还没有上架', delayMs: 500 },
  isVideoSticky: true,
  boardTitle: '用户留言',
  posts: { lessonType: POST_LESSON_TYPE.VIDEO },
  studyReportType: 'video',
  reportsStudyAtText: true,
  writePage: { title: '写留言', type: 'video' },
  favoriteType: 'video',
  getShareTarget: ({ id }) => ({
    path: buildLink(videoKind.path, { videoId: id }),
    resource: { resourceId: id, resourceType: POST_LESSON_TYPE.VIDEO },
  }),
}
