/** Creates the content of the home tab's sections, as the app receives it. Field names are the server's. */

import { SECTION_TYPE } from '../../src/apis/records/home'
import type { SectionContent } from '../../src/apis/records/homeSections'
import { ITEM_TYPE } from '../../src/apis/records/player'
import { WEEKLY_NEWS_TYPE } from '../../src/apis/records/weeklyNews'
import type { Database } from '../core/database'
import { findColumn } from '../database/lessons/columns'
import { getExpert } from '../database/lessons/experts'
import type { Section } from '../database/home/homePage'
import type { LessonKind } from '../database/lessons/lesson'
import { findLesson, getListedLessons, getStudyCount } from '../database/lessons/lessons'
import { getRankingRows } from '../database/lessons/rankings'
import { getWeeklyNews } from '../database/lessons/weeklyNews'

/** How many lessons of each ranking the home tab shows. */
const RANKING_ITEM_COUNT = 4

/** How many items a section has if it shows the newest ones. */
const NEWEST_ITEM_COUNT = 3

type CreateContent = (db: Database, section: Section) => SectionContent

/** Creates the `relevanceContent` of a section. Its fields depend on the section's type. */
export const createSectionContent = (db: Database, section: Section) => contentCreators[section.type](db, section)

const contentCreators: Record<Section['type'], CreateContent> = {
  [SECTION_TYPE.COURSES]: (db, { ids }) => ({
    mainCourseList: findLessons('course', ids).map((course) => ({
      courseId: course.id,
      courseLogo: course.cover,
      courseTitle: course.title,
      expertName: course.expert.name,
      readCounts: getStudyCount(db, course),
    })),
  }),

  [SECTION_TYPE.TEACHERS]: (_, { ids = [] }) => {
    const columns = ids.map(findColumn).filter((column) => column !== undefined)
    return {
      mainTeacherList: columns.map(({ id, writerId, expertId, initialStudyCount }) => {
        const expert = getExpert(expertId)
        return {
          columnId: id,
          writerId,
          teacherLogo: expert.avatar,
          expertName: expert.name,
          vision: expert.motto,
          job: expert.job,
          readCounts: initialStudyCount,
        }
      }),
    }
  },

  [SECTION_TYPE.DAILY_AUDIO]: (db) => ({
    mainAudioList: getNewest(getListedLessons('audio')).map((audio) => ({
      audioId: audio.id,
      audioTitle: audio.title,
      audioLogo: audio.cover,
      audioCreateTime: audio.publishedAt,
      audioReadCounts: getStudyCount(db, audio),
    })),
  }),

  [SECTION_TYPE.VIDEOS]: (db, { ids }) => ({
    mainVideoList: findLessons('video', ids).map((video) => ({
      videoId: video.id,
      videoLogo: video.cover,
      videoTitle: video.title,
      readCountsUnitTenThousand: formatCount(getStudyCount(db, video)),
    })),
  }),

  [SECTION_TYPE.ARTICLES]: (db, { ids }) => ({
    mainArticleList: findLessons('article', ids).map((article) => ({
      articleId: article.id,
      articleLogo: article.cover,
      articleTitle: article.title,
      articleCreateTime: article.publishedAt,
      readCountsUnitTenThousand: formatCount(getStudyCount(db, article)),
    })),
  }),

  [SECTION_TYPE.RANKINGS]: (db) => ({
    mainRankListVO: {
      courseRankList: getRankingRows(db, 'course', RANKING_ITEM_COUNT),
      videoRankList: getRankingRows(db, 'video', RANKING_ITEM_COUNT),
      audioRankList: getRankingRows(db, 'audio', RANKING_ITEM_COUNT),
    },
  }),

  [SECTION_TYPE.LECTURES]: (db, { ids }) => ({
    mainPublicLectureList: findLessons('publicLecture', ids).map((lecture) => ({
      publicLectureId: lecture.id,
      publicLectureLogo: lecture.expert.avatar,
      publicLectureTitle: lecture.title,
      publicLectureCompany: lecture.organizer,
      publicLectureCreateTime: lecture.publishedAt,
      publicLectureReadCounts: getStudyCount(db, lecture),
    })),
  }),

  [SECTION_TYPE.WEEKLY_NEWS]: () => {
    // The section `DAILY_AUDIO` already shows the audio lessons.
    const otherNews = getWeeklyNews().filter(({ resourceType }) => resourceType !== WEEKLY_NEWS_TYPE.AUDIO)
    return {
      mainWeeklyUpdatesList: getNewest(otherNews).map(({ id, resourceType, audioId, title, cover, publishedAt }) => ({
        id,
        type: resourceType,
        // Courses and other lessons may have a recording, which the user can play on the home tab.
        audioId,
        audioType: ITEM_TYPE.WEEKLY_NEWS,
        // Lessons of different types can have the same id.
        unid: `${id}_${resourceType}`,
        title,
        showImg: cover,
        createTime: publishedAt,
      })),
    }
  },

  [SECTION_TYPE.TEACHERS_CARD]: (_, { card }) => ({ jointBusiness: card }),
}

/** Returns the lessons that the editors have chosen. Ids without a lesson are ignored. */
const findLessons = (kind: LessonKind, ids: number[] = []) =>
  ids.map((id) => findLesson(kind, id)).filter((lesson) => lesson !== undefined)

/** Returns the newest items, starting with the newest. */
const getNewest = <T>(itemsFromOldToNew: T[]) => itemsFromOldToNew.slice(-NEWEST_ITEM_COUNT).reverse()

/**
 * Formats a count: 15000 becomes `1.5万`, in which 万 stands for ten thousand. The server only formats the counts whose
 * field names end in `UnitTenThousand`.
 */
const formatCount = (count: number) => (count < 10_000 ? String(count) : `${(count / 10_000).toFixed(1)}万`)
