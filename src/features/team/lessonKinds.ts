import { ITEM_TYPE } from '@/apis/records/player'
import type { TeamCourseDetail, TeamVideoInfo } from '@/apis/records/team'
import { getTeamCourseDetail, getTeamVideoDetail } from '@/apis/team'
import { toCommonLessonFields } from '@/features/lessons/kinds/lesson'
import type { LessonKind } from '@/features/lessons/kinds/lessonKind'
import { buildLink } from '@/navigation'
import { formatDuration } from '@/utils/dates'
import { COLUMN_WITHDRAWN, createPurchaseRedirect } from './columns'

/** The lessons of team columns: how their detail pages differ from those of other lessons. */

const toVideo = (fileUrl?: string, poster?: string) => (fileUrl ? { fileUrl, poster } : undefined)

export const teamCourse: LessonKind<TeamCourseDetail> = {
  path: 'pages/team/teamDetail/TeamDetail',
  idParams: ['courseId'],
  load: ({ id }) => getTeamCourseDetail({ courseId: id }),
  toLesson(record) {
    const { publisher, isUserBlacklisted, sharePreview } = toCommonLessonFields(record)
    return {
      publisher,
      isUserBlacklisted,
      sharePreview,
      title: record.courseTitle,
      picture: record.courseLogo,
      video: toVideo(record.videoAddress, record.courseLogo),
      audio: { ...record, resourceDuration: formatDuration(record.resourceDuration ?? 0) },
      sections: [{ html: record.courseContent }],
    }
  },
  getRedirect({ canShelves: isColumnOnSale, shelves: isPublished, isPower: canStudy, columnId }) {
    if (isColumnOnSale === false) return COLUMN_WITHDRAWN
    // A withdrawn course can't be bought, so the user sees `withdrawnNotice` instead of the purchase page.
    return isPublished && !canStudy ? createPurchaseRedirect(columnId) : undefined
  },
  withdrawnNotice: { message: '课程已下架', delayMs: 1500 },
  itemType: ITEM_TYPE.TEAM_COURSE,
  boardTitle: '热门评论',
  studyReportType: 'article',
  writePage: { title: '写作业', type: 'team', isPhoneOptional: true },
  getShareTarget: ({ id }) => ({ path: buildLink(teamCourse.path, { courseId: id }) }),
}

export const teamVideo: LessonKind<TeamVideoInfo> = {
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
  }),
  reloadsOnReturn: true,
  withdrawnNotice: { message: '该视频还没有上架', delayMs: 500 },
  boardTitle: '用户留言',
  studyReportType: 'video',
  writePage: { title: '写留言', type: 'teamVideo', isPhoneOptional: true },
  getShareTarget: ({ id }) => ({ path: buildLink(teamVideo.path, { videoId: id }) }),
}
