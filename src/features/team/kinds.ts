import type { TeamCourseDetail, TeamVideoInfo } from '@/apis/records/team'
import { getTeamCourseDetail, getTeamVideoDetail } from '@/apis/study'
import { linkTo, type DetailKind } from '@/features/lessons/kinds/kind'
import { commonOf } from '@/features/lessons/kinds/lesson'
import { TEAM } from '@/store/player/kinds'
import { formatDuration } from '@/utils/dates'
import { COLUMN_WITHDRAWN, notOwned } from './columns'

const filmOf = (address?: string, poster?: string) => (address ? { address, poster } : undefined)

export const teamCourse: DetailKind<TeamCourseDetail> = {
  path: 'pages/team/teamDetail/TeamDetail',
  ids: ['courseId'],
  load: ({ id }) => getTeamCourseDetail({ courseId: id }),
  lessonOf(record) {
    const { publisher, black, words } = commonOf(record)
    return {
      publisher,
      black,
      words,
      title: record.courseTitle,
      picture: record.courseLogo,
      film: filmOf(record.videoAddress, record.courseLogo),
      sound: { ...record, resourceDuration: formatDuration(record.resourceDuration ?? 0) },
      texts: [{ html: record.courseContent }],
    }
  },
  hindrance({ canShelves, shelves, isPower, columnId }) {
    if (canShelves === false) return COLUMN_WITHDRAWN
    // Nobody is sent to buy a course that is withdrawn.
    return shelves && !isPower ? notOwned(columnId) : undefined
  },
  withdrawn: { words: '课程已下架', ms: 1500 },
  play: TEAM,
  board: '热门评论',
  mark: 'article',
  write: { title: '写作业', type: 'team', withoutPhone: true },
  shared: ({ id }) => ({ path: linkTo(teamCourse.path, { courseId: id }) }),
}

export const teamVideo: DetailKind<TeamVideoInfo> = {
  path: 'pages/team/teamVideoDetail/TeamVideoDetail',
  ids: ['videoId'],
  load: ({ id }) => getTeamVideoDetail({ videoId: id }),
  lessonOf: (record) => ({
    title: record.videoTitle,
    picture: record.videoLogo,
    film: filmOf(record.resourceAddress, record.videoLogo),
    publisher: { name: record.publisherName, logo: record.publisherLogo, time: record.createTime },
    texts: [{ heading: '内容简介', html: record.videoContent }],
    black: record.black,
  }),
  reloads: 'onReturn',
  withdrawn: { words: '该视频还没有上架', ms: 500 },
  board: '用户留言',
  mark: 'video',
  write: { title: '写留言', type: 'teamVideo', withoutPhone: true },
  shared: ({ id }) => ({ path: linkTo(teamVideo.path, { videoId: id }) }),
}
