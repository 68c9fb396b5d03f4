/**
 * The endpoints for the weekly news: the latest lessons of all kinds, and the categories by which the app filters them.
 */

import { WEEKLY_NEWS_TYPE } from '../../src/apis/records/weeklyNews'
import { defineEndpoints } from '../core/endpoints'
import { paginate } from '../core/lists'
import { PLATFORM_WRITER_ID, teacherColumns } from '../database/lessons/columns'
import type { Lesson } from '../database/lessons/lesson'
import { getWeeklyNews } from '../database/lessons/weeklyNews'

/** The value of `sort`. By default, the newest lesson comes first. */
const OLDEST_FIRST = '1'

export default defineEndpoints({
  /** Returns the categories. "Screen" is the server's word for a filter. */
  getWeeklyUpdatesScreen: () => [
    { type: WEEKLY_NEWS_TYPE.PLATFORM_COURSE, id: 0, name: '家庭健康课' },
    // Each column of a teacher is a category of its own.
    ...teacherColumns.map(({ id, name }) => ({ type: WEEKLY_NEWS_TYPE.TEACHER_COURSE, id, name })),
    { type: WEEKLY_NEWS_TYPE.AUDIO, id: 0, name: '每天一分钟' },
    { type: WEEKLY_NEWS_TYPE.VIDEO, id: 0, name: '视频' },
    { type: WEEKLY_NEWS_TYPE.ARTICLE, id: 0, name: '图文' },
    { type: WEEKLY_NEWS_TYPE.LECTURE, id: 0, name: '公益讲座' },
  ],

  /** The latest lessons, of all categories or of one. */
  getWeeklyUpdates: ({ fields }) => {
    const { type, cateId, sort, pageIndex, pageSize } = fields
    // Without a type, the app requests all categories.
    const news = type ? getNewsOfCategory(Number(type), Number(cateId)) : getWeeklyNews()
    // `getWeeklyNews` starts with the oldest lesson.
    const sortedNews = sort === OLDEST_FIRST ? news : news.toReversed()
    return {
      count: news.length,
      weeklyUpdatesPojoList: paginate(sortedNews, pageIndex, pageSize).map((lesson) => ({
        id: lesson.id,
        type: lesson.resourceType,
        writerId: lesson.writerId,
        audioId: getAudioId(lesson),
        unid: `${lesson.id}_${lesson.resourceType}`, // Unique, unlike `id`, which lessons of two types may share.
        title: lesson.title,
        showImg: lesson.cover,
        createTime: lesson.publishedAt,
      })),
    }
  },
})

function getNewsOfCategory(type: number, categoryId: number) {
  if (type === WEEKLY_NEWS_TYPE.TEACHER_COURSE) return getWeeklyNews().filter(({ columnId }) => columnId === categoryId)
  // Courses of teachers have the same `resourceType` as those of the platform.
  return getWeeklyNews().filter(
    ({ resourceType, writerId }) => resourceType === type && writerId === PLATFORM_WRITER_ID,
  )
}

/**
 * Returns the id of the recording, or 0 if there is none. For audio lessons, the server sends the id of the lesson
 * instead.
 */
function getAudioId({ kind, audioPath, id, audioId }: Lesson): number {
  if (!audioPath) return 0
  return kind === 'audio' ? id : audioId
}
