import { LECTURE_GONE, type AudioRecord, type LectureRecord, type VideoRecord } from '@/apis/records/lessons'
import { getAudioDetail, getPublicLectureDetail, getSpecialAudioDetail, getVideoDetail } from '@/apis/study'
import { linkTo, orderOf, WITHDRAWN, type DetailKind } from './kind'
import { assistantOf, commonOf } from './lesson'

export const audio: DetailKind<AudioRecord> = {
  path: 'pages/home/audioDetail/audioDetail',
  ids: ['audioId'],
  load: ({ id }) => getAudioDetail({ audioId: id }),
  lessonOf: (record) => ({
    ...commonOf(record),
    title: record.audioTitle,
    picture: record.audioLogo,
    sound: record,
    texts: [{ heading: '音频简介', html: record.audioIntroduction }],
    reading: record.recommendReadPojoList,
  }),
  withdrawn: WITHDRAWN,
  play: 3,
  neighbours: ({ query }) => ({ order: orderOf(query) }),
  board: '用户留言',
  posts: { type: 3, resourceType: 3 },
  write: { title: '写留言', type: 'audio' },
  favourite: 'audio',
  shared: ({ id }) => ({ path: linkTo(audio.path, { audioId: id }), resource: { resourceId: id, resourceType: 3 } }),
}

export const LEARNING_ZONE = 'learningZone'

/** An audio lesson for those who prepare for an exam. */
export const specialAudio: DetailKind<AudioRecord> = {
  ...audio,
  load: ({ id }) => getSpecialAudioDetail({ audioId: id }),
  lessonOf: (record) => ({ ...audio.lessonOf(record), reading: undefined }),
  neighbours: ({ query }) => ({ order: orderOf(query), pageType: LEARNING_ZONE }),
  favourite: undefined,
}

export const lecture: DetailKind<LectureRecord> = {
  path: 'pages/home/publicLectureDetail/PublicLectureDetail',
  ids: ['publicLectureId'],
  load: ({ id }) => getPublicLectureDetail({ publicLectureId: id }),
  lessonOf: (record) => ({
    title: record.title,
    picture: record.showImg,
    speaker: { name: record.lectureName, company: record.lectureCompany },
    publisher: { name: record.publisherName, logo: record.publisherLogo, time: record.createTime },
    sound: { resourceAddress: record.playAddress, resourceDuration: String(record.duration ?? '') },
    texts: [{ html: record.content }],
    pre: record.pre,
    next: record.next,
    assistant: assistantOf(record),
    favorites: record.favorites,
    black: record.black,
    words: { title: record.title, content: record.shareDiscript, logo: record.shareImgUrl },
  }),
  withdrawn: WITHDRAWN,
  leavesOn: (code) => code === LECTURE_GONE,
  play: 4,
  neighbours: ({ query }) => ({ order: orderOf(query) }),
  board: '用户留言',
  posts: { type: 3, resourceType: 5 },
  mark: 'publicLecture',
  write: { title: '写留言', type: 'publicLecture' },
  favourite: 'publicLecture',
  shared: ({ id }) => ({ path: linkTo(lecture.path, { publicLectureId: id }) }),
}

export const video: DetailKind<VideoRecord> = {
  path: 'pages/home/videodDetail/videodDetail',
  ids: ['videoId'],
  load: ({ id }) => getVideoDetail({ videoId: id }),
  lessonOf: (record) => ({
    ...commonOf(record),
    title: record.videoTitle,
    featured: record.recommended,
    picture: record.videoLogo,
    film: record.resourceAddress ? { address: record.resourceAddress, poster: record.videoLogo } : undefined,
    texts: [
      { heading: '讲师介绍', html: record.teacherIntroduction },
      { heading: '内容简介', html: record.videoIntroduction },
    ],
  }),
  reloads: 'onReturn',
  withdrawn: { words: '该视频还没有上架', ms: 500 },
  filmStays: true,
  board: '用户留言',
  posts: { type: 3, resourceType: 4 },
  mark: 'video',
  marksAtText: true,
  write: { title: '写留言', type: 'video' },
  favourite: 'video',
  shared: ({ id }) => ({ path: linkTo(video.path, { videoId: id }), resource: { resourceId: id, resourceType: 4 } }),
}
