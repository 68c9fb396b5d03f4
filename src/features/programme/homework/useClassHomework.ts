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
import { INVALID_RESPONSE, ZarvicError } from '../errors'
import { legacyResourceType } from '../legacyHomework'
import { parseId, toTrimmedText } from '../values'

/**
 * The tabs have the server's names for the two lists: `recommend` is the featured homework, and `desc` all homework.
 */
type Tab = 'recommend' | 'desc'

/** Loads the homework that the class has submitted for a content item. The user switches between the two lists. */
export function useClassHomework(content: ZarvicContent, context: ZarvicNavigationContext) {
  const selectedTab = ref<Tab>('recommend')
  /** The length of the selected list. `undefined` until its first response has arrived. */
  const currentLength = ref<number>()
  /** The length of each list, as far as the server has sent it. */
  const listLengths = reactive<Partial<Record<Tab, number>>>({})

  const list = usePagedList({
    getKey: (item: HomeworkItem) => item.key,
    getFilter: () => selectedTab.value,
    async load({ page, size, filter: tab, isLatest }) {
      const featuredOnly = tab === 'recommend'
      const response = requireData(
        await courseHomeworkList({
          courseId: parseId(content.resourceId),
          activiteId: parseId(context.activityId), // The server spells this field like that.
          studentId: parseId(context.studentId),
          scheduleId: parseId(content.legacyScheduleId),
          zarvicContentId: parseId(content.id),
          type: legacyResourceType(content.resourceType),
          order: tab,
          featuredOnly,
          currentPage: page,
          pageSize: size,
        }),
      )
      const featuredLength = toCount(response.featuredTotal)
      // If this count is missing, the server doesn't know the field `featuredOnly` yet, and has sent all homework
      // instead.
      if (featuredOnly && featuredLength === undefined) throw new ZarvicError(INVALID_RESPONSE)
      // Versions of the server have different names for this field.
      const listLength = response.total || response.totalCount || response.homeworkTotal || 0

      // The user may have switched to the other list in the meantime.
      if (isLatest()) {
        currentLength.value = listLength
        listLengths.recommend = featuredLength
        listLengths.desc = toCount(response.allTotal) ?? (featuredOnly ? undefined : listLength)
      }
      const firstIndex = (page - 1) * size
      const rows = toList(response.homeworkDetailList).map((row, index) =>
        normalizeHomeworkItem(row, firstIndex + index),
      )
      // A length of 0 may only mean that the server hasn't sent it.
      return { rows, total: listLength || undefined }
    },
  })

  watch(selectedTab, () => {
    currentLength.value = undefined
    void list.reload({ clear: true })
  })
  return { list, selectedTab, currentLength, listLengths }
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
    /** Students give each other "fish" for good homework. */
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
