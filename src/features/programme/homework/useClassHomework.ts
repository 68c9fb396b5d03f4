import { reactive, ref, watch } from 'vue'
import { requireData } from '@/apis/http'
import { courseHomeworkList } from '@/apis/programme'
import type { HomeworkRow } from '@/apis/records/practice'
import type { ZarvicContent } from '@/apis/records/programme'
import { usePagedList } from '@/composables'
import { commentTimeHours, parseTime } from '@/utils/dates'
import { toList } from '@/utils/lists'
import { getFirstCharacters } from '@/utils/truncate'
import type { ZarvicNavigationContext } from '../contentRoutes'
import { ZarvicError } from '../errors'
import { legacyResourceType } from '../lookup'
import { parseId, toTrimmedText } from '../values'

/**
 * The server's names for the two lists: `recommend` contains the featured homework, and `desc` contains all homework.
 */
type Order = 'recommend' | 'desc'

/** Loads the homework that the class has submitted for a content item. The user switches between the two lists. */
export function useClassHomework(content: ZarvicContent, context: ZarvicNavigationContext) {
  const order = ref<Order>('recommend')
  /** The length of the current list. `undefined` until a response has arrived. */
  const total = ref<number>()
  /** The lengths of both lists, as far as the server has sent them. */
  const counts = reactive<Partial<Record<Order, number>>>({})

  const list = usePagedList({
    getKey: (item: HomeworkItem) => item.key,
    getFilter: () => order.value,
    async load({ page, size, filter, isLatest }) {
      const featuredOnly = filter === 'recommend'
      const response = requireData(
        await courseHomeworkList({
          courseId: parseId(content.resourceId),
          activiteId: parseId(context.activityId),
          studentId: parseId(context.studentId),
          scheduleId: parseId(content.legacyScheduleId),
          zarvicContentId: parseId(content.id),
          type: legacyResourceType(content.resourceType),
          order: filter,
          featuredOnly,
          currentPage: page,
          pageSize: size,
        }),
      )
      const featuredTotal = toCount(response.featuredTotal)
      // If this count is missing, the server doesn't know the field `featuredOnly` yet, and has sent all homework
      // instead.
      if (featuredOnly && featuredTotal === undefined) throw new ZarvicError('ZV_RESPONSE_INVALID')
      const listTotal = response.total || response.totalCount || response.homeworkTotal || 0
      if (isLatest()) {
        total.value = listTotal
        counts.recommend = featuredTotal
        counts.desc = toCount(response.allTotal) ?? (featuredOnly ? undefined : listTotal)
      }
      const firstIndex = (page - 1) * size
      const rows = toList(response.homeworkDetailList).map((row, index) =>
        normalizeHomeworkItem(row, firstIndex + index),
      )
      // A total of 0 may only mean that the server hasn't sent it.
      return { rows, total: listTotal || undefined }
    },
  })

  watch(order, () => {
    total.value = undefined
    void list.reload({ clear: true })
  })
  return { list, order, total, counts }
}

const toCount = (value?: number) => (Number.isInteger(value) ? value : undefined)

/**
 * Versions of the server use different names for most fields. `listIndex` identifies a row that has no id: it is the
 * position in the whole list.
 */
function normalizeHomeworkItem(row: HomeworkRow, listIndex: number) {
  const homeworkId = parseId(row.homeworkId || row.id)
  const studentName = toTrimmedText(row.studentName || row.nickName) || 'Zarvic学员'
  return {
    key: String(homeworkId || parseId(row.circlePostId) || `homework-${listIndex}`),
    homeworkId,
    studentId: parseId(row.studentId),
    studentName,
    initial: getFirstCharacters(studentName, 1),
    avatarUrl: row.studentImg || row.avatarUrl || row.headImg || '',
    content: toTrimmedText(row.content || row.homeworkContent) || '这位同学已经完成了本节作业。',
    timeText: formatHomeworkTime(row.createTime || row.submittedAt || row.createDate),
    isFeatured: Number(row.recommend ?? row.recommended) === 1,
    fishCount: Number(row.fishCount) || 0,
    replyCount: Number(row.replyCount) || 0,
  }
}
export type HomeworkItem = ReturnType<typeof normalizeHomeworkItem>

/** `3月5日 19:30`. A time in another format is shown as the server has sent it. */
function formatHomeworkTime(value?: number | string): string {
  if (!value) return '刚刚完成'
  const date = parseTime(value)
  if (Number.isNaN(date.getTime())) return String(value)
  return `${date.getMonth() + 1}月${date.getDate()}日 ${commentTimeHours(date)}`
}
