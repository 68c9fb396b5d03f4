import { reactive, ref, watch } from 'vue'
import { required } from '@/apis/http'
import { courseHomeworkList } from '@/apis/practice'
import type { HomeworkRow } from '@/apis/records/practice'
import type { ZarvicContent } from '@/apis/records/programme'
import { usePaged } from '@/habits'
import { commentTimeHours, readTime } from '@/utils/dates'
import { listOf } from '@/utils/lists'
import { firstLetters } from '@/utils/shorten'
import { ZarvicError } from '../errors'
import { legacyResourceType } from '../lookup'
import type { ZarvicNavigationContext } from '../routes'
import { idOf, textOf } from '../values'

function formatHomeworkTime(value?: number | string): string {
  if (!value) return '刚刚完成'
  const date = readTime(value)
  if (Number.isNaN(date.getTime())) return String(value)
  return `${date.getMonth() + 1}月${date.getDate()}日 ${commentTimeHours(date)}`
}

function normalizeHomeworkItem(row: HomeworkRow, index: number) {
  const homeworkId = idOf(row.homeworkId || row.id)
  const studentName = textOf(row.studentName || row.nickName) || 'Zarvic学员'
  return {
    key: String(homeworkId || idOf(row.circlePostId) || `homework-${index}`),
    homeworkId,
    studentId: idOf(row.studentId),
    studentName,
    initial: firstLetters(studentName, 1),
    avatarUrl: row.studentImg || row.avatarUrl || row.headImg || '',
    content: textOf(row.content || row.homeworkContent) || '这位同学已经完成了本节作业。',
    timeText: formatHomeworkTime(row.createTime || row.submittedAt || row.createDate),
    recommended: Number(row.recommend ?? row.recommended) === 1,
    fishCount: Number(row.fishCount) || 0,
    replyCount: Number(row.replyCount) || 0,
  }
}
export type HomeworkItem = ReturnType<typeof normalizeHomeworkItem>

type Order = 'recommend' | 'desc'
const countOf = (value?: number) => (Number.isInteger(value) ? value : undefined)

/** The class's homework for one content: the featured ones, or all. */
export function useClassHomework(content: ZarvicContent, context: ZarvicNavigationContext) {
  const order = ref<Order>('recommend')
  const total = ref<number>()
  const counts = reactive<Partial<Record<Order, number>>>({})

  const list = usePaged({
    key: (item: HomeworkItem) => item.key,
    filter: () => order.value,
    async load({ page, size, filter, isLatest }) {
      const featuredOnly = filter === 'recommend'
      const answer = required(
        await courseHomeworkList({
          courseId: idOf(content.resourceId),
          activiteId: idOf(context.activityId),
          studentId: idOf(context.studentId),
          scheduleId: idOf(content.legacyScheduleId),
          zarvicContentId: idOf(content.id),
          type: legacyResourceType(content.resourceType),
          order: filter,
          featuredOnly,
          currentPage: page,
          pageSize: size,
        }),
      )
      const featured = countOf(answer.featuredTotal)
      // A server that doesn't count them doesn't filter them either.
      if (featuredOnly && featured === undefined) throw new ZarvicError('ZV_RESPONSE_INVALID')
      const found = answer.total || answer.totalCount || answer.homeworkTotal || 0
      if (isLatest()) {
        total.value = found
        counts.recommend = featured
        counts.desc = countOf(answer.allTotal) ?? (featuredOnly ? undefined : found)
      }
      const rows = listOf(answer.homeworkDetailList).map((row, i) => normalizeHomeworkItem(row, (page - 1) * size + i))
      return { rows, total: found || undefined }
    },
  })

  watch(order, () => {
    total.value = undefined
    void list.reload({ clear: true })
  })
  return { list, order, total, counts }
}
