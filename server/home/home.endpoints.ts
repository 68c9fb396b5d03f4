import { SECTION } from '../../src/apis/records/home'
import { getCampMenuFields } from '../database/lessons/camps'
import { homePage } from '../database/home/homePage'
import { findColumn } from '../database/lessons/columns'
import { getExpert } from '../database/lessons/experts'
import type { LessonKind } from '../database/lessons/lesson'
import { findLesson, getCatalogueLessons, getNews, getStudyCount } from '../database/lessons/lessons'
import { getRankingRows } from '../database/lessons/responseFields'
import type { Section } from '../database/home/homePage'
import { countUnreadMessages } from '../database/circle/messages'
import { getPlanBadge } from '../database/plans/plans'
import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { defineTable, type Database } from '../core/database'

/** The home tab: its sections, its menu and its pop-up pictures. */

const RANKING_LENGTH = 4
/** The `resourceType` of daily minutes among the news. They have a section of their own. */
const DAILY_MINUTE = 3

const formatCount = (count: number) => (count < 10_000 ? String(count) : `${(count / 10_000).toFixed(1)}万`)

const findContent = (kind: LessonKind, ids: number[] = []) => ids.flatMap((id) => findLesson(kind, id) ?? [])

const newestFirst = <T>(rows: T[], count: number) => rows.slice(-count).reverse()

/** What a section of each type contains. */
const contentByType: Record<Section['type'], (section: Section, db: Database) => Record<string, unknown>> = {
  [SECTION.COURSES]: ({ ids }, db) => ({
    mainCourseList: findContent('course', ids).map((course) => ({
      courseId: course.id,
      courseLogo: course.cover,
      courseTitle: course.title,
      expertName: course.expert.name,
      readCounts: getStudyCount(db, course),
    })),
  }),
  [SECTION.TEACHERS]: ({ ids = [] }) => {
    const columns = ids.flatMap((id) => findColumn(id) ?? [])
    return {
      mainTeacherList: columns.map(({ id, writerId, expertId, studyCount }) => {
        const expert = getExpert(expertId)
        return {
          columnId: id,
          writerId,
          teacherLogo: expert.avatar,
          expertName: expert.name,
          vision: expert.motto,
          job: expert.job,
          readCounts: studyCount,
        }
      }),
    }
  },
  [SECTION.MINUTES]: (_, db) => {
    const minutes = getCatalogueLessons('audio')
    return {
      mainAudioList: newestFirst(minutes, 3).map((audio) => ({
        audioId: audio.id,
        audioTitle: audio.title,
        audioLogo: audio.cover,
        audioCreateTime: audio.publishedAt,
        audioReadCounts: getStudyCount(db, audio),
      })),
    }
  },
  [SECTION.VIDEOS]: ({ ids }, db) => ({
    mainVideoList: findContent('video', ids).map((video) => ({
      videoId: video.id,
      videoLogo: video.cover,
      videoTitle: video.title,
      readCountsUnitTenThousand: formatCount(getStudyCount(db, video)),
    })),
  }),
  [SECTION.ARTICLES]: ({ ids }, db) => ({
    mainArticleList: findContent('article', ids).map((article) => ({
      articleId: article.id,
      articleLogo: article.cover,
      articleTitle: article.title,
      articleCreateTime: article.publishedAt,
      readCountsUnitTenThousand: formatCount(getStudyCount(db, article)),
    })),
  }),
  [SECTION.RANKINGS]: (_, db) => ({
    mainRankListVO: {
      courseRankList: getRankingRows(db, 'course', RANKING_LENGTH),
      videoRankList: getRankingRows(db, 'video', RANKING_LENGTH),
      audioRankList: getRankingRows(db, 'audio', RANKING_LENGTH),
    },
  }),
  [SECTION.LECTURES]: ({ ids }, db) => ({
    mainPublicLectureList: findContent('publicLecture', ids).map((lecture) => ({
      publicLectureId: lecture.id,
      publicLectureLogo: lecture.expert.avatar,
      publicLectureTitle: lecture.title,
      publicLectureCompany: lecture.organizer,
      publicLectureCreateTime: lecture.publishedAt,
      publicLectureReadCounts: getStudyCount(db, lecture),
    })),
  }),
  [SECTION.NEWS]: () => {
    const otherNews = getNews().filter(({ resourceType }) => resourceType !== DAILY_MINUTE)
    return {
      mainWeeklyUpdatesList: newestFirst(otherNews, 3).map(
        ({ id, resourceType, audioId, title, cover, publishedAt }) => ({
          id,
          type: resourceType,
          audioId,
          audioType: 29,
          unid: `${id}_${resourceType}`,
          title,
          showImg: cover,
          createTime: publishedAt,
        }),
      ),
    }
  },
  [SECTION.ENTRY]: ({ card }) => ({ jointBusiness: card }),
}

/** What the app has reported about the pop-up pictures, by the id of the event. A repeated report replaces the first one. */
export const popupEvents = defineTable(
  () => new Map<string, { popupId: number; eventType: string; clientTime: string }>(),
)

const NO_MINI_PROGRAM = {
  miniProgramAppId: undefined,
  miniProgramOriginalId: undefined,
  miniProgramPagePath: undefined,
  miniProgramEnvVersion: undefined,
}

export default defineEndpoints({
  getStudentMainList: ({ db, user }) => {
    const { sections, banners, popups, grey } = homePage(db)
    return {
      classifyPojoList: sections.map((section) => {
        const { type, name, cateId, mainColumnId } = section
        return { type, name, cateId, mainColumnId, relevanceContent: contentByType[type](section, db) }
      }),
      mainBannerList: banners.map((banner) => ({
        bannerArticleId: undefined,
        bannerCustomPath: undefined,
        ...banner,
      })),
      popupPicturesList: popups.map((popup) => ({
        ...NO_MINI_PROGRAM,
        jumpType: undefined,
        isOpen: undefined,
        ...popup,
      })),
      grayDisplaySwitch: grey ? 1 : 0,
      unreadMessageNumber: user ? countUnreadMessages(db, user.userId) : 0,
    }
  },

  getQuickLinkList: ({ db, user }) => {
    const { links, mainColumnId } = homePage(db)
    return {
      quickLinkVOList: links.map((link) => ({ ...NO_MINI_PROGRAM, type: undefined, ...link })),
      mainColumnId,
      zarvicTrainingInfo: getCampMenuFields(),
      haveUserGoal: getPlanBadge(db, user?.userId),
    }
  },

  reportPopupEvent: ({ db, fields }) => {
    const { popupId, eventType, displayId, eventId, clientTime } = fields
    const exists = homePage(db).popups.some(({ id }) => id === Number(popupId))
    if (!exists || !['SHOW', 'CLICK'].includes(eventType)) rejectRequest('弹窗不存在')
    if (!displayId || eventId !== `${displayId}:${eventType}`) rejectRequest('上报内容有误')
    popupEvents(db).set(eventId, { popupId: Number(popupId), eventType, clientTime })
  },
})
