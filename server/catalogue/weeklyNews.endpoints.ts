/**
 * The endpoints for the weekly news: the latest lessons of all kinds, and the categories by which the app filters them.
 */

import { WEEKLY_NEWS_TYPE } from '../../src/apis/records/weeklyNews'
import { defineEndpoints } from '../core/endpoints'
import { paginate } from '../core/lists'
import { columns, PLATFORM_WRITER_ID } from '../database/lessons/columns'
import type { Lesson } from '../database/lessons/lesson'
import { getWeeklyNews } from '../database/lessons/weeklyNews'

/** The value of `sort`. By default, the newest lesson comes first. */
const OLDEST_FIRST = '1'

const teacherColumns = columns.filter(({ writerId }) => writerId !== PLATFORM_WRITER_ID)

export default defineEndpoints({
  // "Screen" is the server's word for a filter. Each column of a teacher is a category, which has the id of the column.
  getWeeklyUpdatesScreen: () => [
    { type: WEEKLY_NEWS_TYPE.PLATFORM_COURSE, id: 0, name: '家庭健康课' },
    ...teacherColumns.map(({ id, name }) => ({ type: WEEKLY_NEWS_TYPE.TEACHER_COURSE, id, name })),
    { type: WEEKLY_NEWS_TYPE.AUDIO, id: 0, name: '每天一分钟' },
    { type: WEEKLY_NEWS_TYPE.VIDEO, id: 0, name: '视频' },
    { type: WEEKLY_NEWS_TYPE.ARTICLE, id: 0, name: '图文' },
    { type: WEEKLY_NEWS_TYPE.LECTURE, id: 0, name: '公益讲座' },
  ],

  getWeeklyUpdates: ({ fields }) => {
    const { type, cateId, sort, pageIndex, pageSize } = fields
    const news = getWeeklyNews().filter(({ resourceType, writerId, columnId }) => {
      if (!type) return true
      if (Number(type) === WEEKLY_NEWS_TYPE.TEACHER_COURSE) return columnId === Number(cateId)
      // Courses of teachers have the same `resourceType` as those of the platform.
      return resourceType === Number(type) && writerId === PLATFORM_WRITER_ID
    })
    const sortedNews = sort === OLDEST_FIRST ? news : [...news].reverse()
    return {
      count: news.length,
      weeklyUpdatesPojoList: paginate(sortedNews, pageIndex, pageSize).map((lesson) => ({
        id: lesson.id,
        type: lesson.resourceType,
        writerId: lesson.writerId,
        audioId: getAudioId(lesson),
        unid: `${lesson.id}_${lesson.resourceType}`,
        title: lesson.title,
        showImg: lesson.cover,
        createTime: lesson.publishedAt,
      })),
    }
  },
})

/** For audio lessons, the server sends the id of the lesson instead of that of the recording. */
function getAudioId({ kind, audioPath, id, audioId }: Lesson): number {
  const isPlayableAudioLesson = kind === 'audio' && Boolean(audioPath)
  return isPlayableAudioLesson ? id : audioId
}
