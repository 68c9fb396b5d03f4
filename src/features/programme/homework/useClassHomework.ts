import { reactive, ref, watch } from 'vue'
import { requireData } from '@/apis/http'
import { courseHomeworkList } from '@/apis/practice'
import type { HomeworkRow } from '@/apis/records/practice'
import type { ZarvicContent } from '@/apis/records/programme'
import { usePagedList } from '@/composables'
import { commentTimeHours, parseTime } from '@/utils/dates'
import { toList } from '@/utils/lists'
import { firstCharacters } from '@/utils/truncate'
import { ZarvicError } from '../errors'
import { legacyResourceType } from '../lookup'
import type { ZarvicNavigationContext } from '../contentRoutes'
import { parseId, toTrimmedText } from '../values'

/** The server's name for a list: `recommend` has the featured homework, `desc` has all of it, newest first. */
type Order = 'recommend' | 'desc'

/** The homework that the class has submitted for one content. */
export function useClassHomework(content: ZarvicContent, context: ZarvicNavigationContext) {
  const order = ref<Order>('recommend')
  /** Length of the list that is shown. `undefined` until it is known. */
  const total = ref<number>()
  /** Lengths of both lists. */
  const counts = reactive<Partial<Record<Order, number>>>({})

  const list = usePagedList({
    key: (item: HomeworkItem) => item.key,
    filter: () => order.value,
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
      // A server that doesn't count the featured homework has ignored `featuredOnly` and sent all of it.
      if (featuredOnly && featuredTotal === undefined) throw new ZarvicError('ZV_RESPONSE_INVALID')
      const listTotal = response.total || response.totalCount || response.homeworkTotal || 0
      if (isLatest()) {
        total.value = listTotal
        counts.recommend = featuredTotal
        counts.desc = toCount(response.allTotal) ?? (featuredOnly ? undefined : listTotal)
      }
      const firstIndex = (page - 1) * size
      const rows = toList(response.homeworkDetailList).map((row, i) => normalizeHomeworkItem(row, firstIndex + i))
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
 * The server uses several names for most fields. `index` is the row's position in the list, which identifies a row
 * without ids.
 */
function normalizeHomeworkItem(row: HomeworkRow, index: number) {
  const homeworkId = parseId(row.homeworkId || row.id)
  const studentName = toTrimmedText(row.studentName || row.nickName) || 'Zarvic学员'
  return {
    key: String(homeworkId || parseId(row.circlePostId) || `homework-${index}`),
    homeworkId,
    studentId: parseId(row.studentId),
    studentName,
    initial: firstCharacters(studentName, 1),
    avatarUrl: row.studentImg || row.avatarUrl || row.headImg || '',
    content: toTrimmedText(row.content || row.homeworkContent) || '这位同学已经完成了本节作业。',
    timeText: formatHomeworkTime(row.createTime || row.submittedAt || row.createDate),
    recommended: Number(row.recommend ?? row.recommended) === 1,
    fishCount: Number(row.fishCount) || 0,
    replyCount: Number(row.replyCount) || 0,
  }
}
export type HomeworkItem = ReturnType<typeof normalizeHomeworkItem>

function formatHomeworkTime(value?: number | string): string {
  if (!value) return '刚刚完成'
  const date = parseTime(value)
  if (Number.isNaN(date.getTime())) return String(value)
  return `${date.getMonth() + 1}月${date.getDate()}日 ${commentTimeHours(date)}`
}
