import { watch } from 'vue'
import { required } from '@/apis/http'
import { getWeeklyUpdates, getWeeklyUpdatesScreen } from '@/apis/study'
import { useSection } from '@/features/catalogue/useSection'
import { useRecord } from '@/habits'
import { setOrder, type ItemId } from '@/store/player'

const SORT = { asc: 1, desc: 2 }
/** A filter is named by an id and a type together. */
const codeOf = (id: ItemId = '', type: ItemId = '') => `${id}|${type}`

/** What has come out lately, of all kinds. Its filters have a call of their own. */
export function useWeekly() {
  const section = useSection({
    all: codeOf(),
    size: 30,
    async load({ currentPage, pageSize, categoryId, order }) {
      const [cateId, type] = String(categoryId).split('|')
      const found = required(
        await getWeeklyUpdates({ pageIndex: currentPage, pageSize, cateId, type, sort: SORT[order] }),
      )
      return { updates: found.weeklyUpdatesPojoList, total: found.count }
    },
    rows: ({ updates }, order) => updates?.map((update) => ({ ...update, order })),
    key: ({ id, type }) => `${id}_${type}`,
    onTurn: setOrder,
  })

  const filters = useRecord(async () => {
    const found = await getWeeklyUpdatesScreen()
    return Array.isArray(found) ? found.map(({ id, type, name }) => ({ code: codeOf(id, type), value: name })) : []
  })
  watch(filters.data, section.offer)
  // The list's retry brings the filters along.
  watch(section.list.rows, () => {
    if (filters.failed.value) void filters.reload()
  })
  return section
}
