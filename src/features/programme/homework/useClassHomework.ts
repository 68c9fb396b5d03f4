import { computed, ref, watch } from 'vue'
import { requireData } from '@/apis/http'
import { courseHomeworkList } from '@/apis/programme'
import type { HomeworkRow } from '@/apis/records/practiceHomework'
import type { ZarvicContent } from '@/apis/records/programme'
import { usePagedList } from '@/composables'
import { formatTimeOfDay, parseTime } from '@/utils/dates'
import { toList } from '@/utils/lists'
import { getFirstCharacters } from '@/utils/truncate'
import type { ZarvicNavigationContext } from '../contentRoutes'
import { INVALID_RESPONSE, ZarvicError } from '../errors'
import { legacyResourceType } from '../legacyHomework'
import { parseId, toTrimmedText } from '../values'

type Tab = 'featured' | 'all'

/**
 * Loads the homework that the class has submitted for a content item. One tab lists all of it, and the other one only
 * the featured homework (精选).
 */
export function useClassHomework(content: ZarvicContent, context: ZarvicNavigationContext) {
  const selectedTab = ref<Tab>('featured')
  /** How much homework each tab contains, as far as the server has said so. */
  const tabCounts = ref<Partial<Record<Tab, number>>>({})

  const list = usePagedList({
    getKey: (item: HomeworkItem) => item.key,
    getFilter: () => selectedTab.value,
    async load({ page, size, filter: tab, isLatest }) {
      const featuredOnly = tab === 'featured'
      const response = requireData(
        await courseHomeworkList({
          courseId: parseId(content.resourceId),
          activiteId: parseId(context.activityId), // The server spells this field like that.
          studentId: parseId(context.studentId),
          scheduleId: parseId(content.legacyScheduleId),
          zarvicContentId: parseId(content.id),
          type: legacyResourceType(content.resourceType),
          order: featuredOnly ? 'recommend' : 'desc',
          featuredOnly,
          currentPage: page,
          pageSize: size,
        }),
      )
      const featuredCount = toCount(response.featuredTotal)
      // Without this count, the server doesn't know the field `featuredOnly` yet, and has sent all homework instead.
      if (featuredOnly && featuredCount === undefined) throw new ZarvicError(INVALID_RESPONSE)
      // Versions of the server have different names for the length of this list. Some don't send it, or send 0.
      const total = response.total || response.totalCount || response.homeworkTotal || undefined

      let allCount = toCount(response.allTotal)
      if (allCount === undefined && tab === 'all') allCount = total
      // The user may have switched to the other tab in the meantime.
      if (isLatest()) tabCounts.value = { featured: featuredCount, all: allCount }

      const firstIndex = (page - 1) * size
      const rows = toList(response.homeworkDetailList).map((row, index) =>
        normalizeHomeworkItem(row, firstIndex + index),
      )
      return { rows, total }
    },
  })

  /** The length of the selected list. `undefined` while it isn't known. */
  const listLength = computed(() => (list.isEmpty.value ? 0 : list.total.value))

  watch(selectedTab, () => list.reload({ clear: true }))
  return { list, listLength, selectedTab, tabCounts }
}

const toCount = (value?: number) => (Number.isInteger(value) ? value : undefined)

/**
 * Converts a row of the server, whose versions use different names for most fields. `listIndex` identifies a row that
 * has no id: it is the position in the whole list.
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
    /** Students give each other "fish" for good homework. */
    fishCount: Number(row.fishCount) || 0,
    replyCount: Number(row.replyCount) || 0,
  }
}
export type HomeworkItem = ReturnType<typeof normalizeHomeworkItem>

/** `3月5日 19:30`, in the phone's time zone. A time in another format is shown as the server has sent it. */
function formatHomeworkTime(value?: number | string): string {
  if (!value) return '刚刚完成'
  const date = parseTime(value)
  if (Number.isNaN(date.getTime())) return String(value)
  return `${date.getMonth() + 1}月${date.getDate()}日 ${formatTimeOfDay(date)}`
}
