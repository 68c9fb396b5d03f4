/**
 * How the detail pages of team courses and team videos differ from those of other lessons. Both belong to a team column
 * (团队服务), which users buy for a number of days.
 */

import { ITEM_TYPE } from '@/apis/records/player'
import type { TeamCourseDetail, TeamVideoDetail } from '@/apis/records/team'
import { getTeamCourseDetail, getTeamVideoDetail } from '@/apis/team'
import { toCommonLessonFields, type LessonVideo } from '@/features/lessons/kinds/lesson'
import type { LessonKind } from '@/features/lessons/kinds/lessonKind'
import { buildLink } from '@/navigation'
import { formatDuration } from '@/utils/dates'
import { COLUMN_WITHDRAWN, createPurchaseRedirect } from './columns'

export const teamCourse: LessonKind<TeamCourseDetail> = {
  path: 'pages/team/teamDetail/TeamDetail',
  idParams: ['courseId'],
  load: ({ id }) => getTeamCourseDetail({ courseId: id }),
  toLesson(record) {
    const durationInSeconds = record.resourceDuration ?? 0
    return {
      ...toCommonLessonFields(record),
      title: record.courseTitle,
      picture: record.courseLogo,
      video: toVideo(record.videoAddress, record.courseLogo),
      // All other fields that the audio bar needs have the same names in the record.
      audio: { ...record, resourceDuration: formatDuration(durationInSeconds) },
      sections: [{ html: record.courseContent }],
    }
  },
  getRedirect(record) {
    const isColumnWithdrawn = record.canShelves === false
    if (isColumnWithdrawn) return COLUMN_WITHDRAWN
    const isCourseWithdrawn = !record.shelves // As for all lessons, this includes a missing value.
    if (isCourseWithdrawn) return undefined // The page shows `withdrawnNotice`.
    const canStudy = record.isPower
    return canStudy ? undefined : createPurchaseRedirect(record.columnId)
  },
  withdrawnNotice: { message: '课程已下架', delayMs: 1500 },
  itemType: ITEM_TYPE.TEAM_COURSE,
  boardTitle: '热门评论',
  studyReportType: 'article', // In these reports, the server calls a course an article.
  writePage: { title: '写作业', type: 'team', isPhoneOptional: true },
  getShareTarget: ({ id }) => ({ path: buildLink(teamCourse.path, { courseId: id }) }),
}

export const teamVideo: LessonKind<TeamVideoDetail> = {
  path: 'pages/team/teamVideoDetail/TeamVideoDetail',
  idParams: ['videoId'],
  load: ({ id }) => getTeamVideoDetail({ videoId: id }),
  toLesson: (record) => ({
    title: record.videoTitle,
    picture: record.videoLogo,
    video: toVideo(record.resourceAddress, record.videoLogo),
    publisher: { name: record.publisherName, logo: record.publisherLogo, publishedAt: record.createTime },
    sections: [{ heading: '内容简介', html: record.videoContent }],
    isUserBlacklisted: record.black,
    // There is no `sharePreview`, because the page of a video has no share button.
  }),
  reloadsOnReturn: true,
  withdrawnNotice: { message: '该视频还没有上架', delayMs: 500 },
  boardTitle: '用户留言',
  studyReportType: 'video',
  writePage: { title: '写留言', type: 'teamVideo', isPhoneOptional: true },
  getShareTarget: ({ id }) => ({ path: buildLink(teamVideo.path, { videoId: id }) }),
}

function toVideo(fileUrl?: string, poster?: string): LessonVideo | undefined {
  return fileUrl ? { fileUrl, poster } : undefined
}
