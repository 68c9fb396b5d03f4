import { watch } from 'vue'
import { requireData } from '@/apis/http'
import { getWeeklyUpdates, getWeeklyUpdatesScreen } from '@/apis/study'
import { useRequest } from '@/composables'
import { useSection } from '@/features/catalogue/useSection'
import { setOrder, type ItemId } from '@/store/player'

const SORT_BY_ORDER = { asc: 1, desc: 2 }

/** For the server, a category consists of an id and a type. For the list, both are joined to one id. */
const toCategoryId = (id: ItemId = '', type: ItemId = '') => `${id}|${type}`

/** The latest content of all kinds. Its categories come from an endpoint of their own. */
export function useWeeklyUpdates() {
  const section = useSection({
    allCategoriesId: toCategoryId(),
    pageSize: 30,
    async load({ currentPage, pageSize, categoryId, order }) {
      const [cateId, type] = String(categoryId).split('|')
      const request = { pageIndex: currentPage, pageSize, cateId, type, sort: SORT_BY_ORDER[order] }
      const response = requireData(await getWeeklyUpdates(request))
      return { updates: response.weeklyUpdatesPojoList, total: response.count }
    },
    getRows: ({ updates }, order) => updates?.map((update) => ({ ...update, order })),
    key: ({ id, type }) => `${id}_${type}`,
    onOrderChange: setOrder,
  })

  const categories = useRequest(async () => {
    const response = await getWeeklyUpdatesScreen()
    if (!Array.isArray(response)) return []
    return response.map(({ id, type, name }) => ({ code: toCategoryId(id, type), value: name }))
  })
  watch(categories.data, section.setCategories)
  // The page shows no error for the categories. When the user retries the list, they are loaded again too.
  watch(section.list.rows, () => {
    if (categories.errorMessage.value) void categories.reload()
  })

  return section
}
