import { watch } from 'vue'
import { getWeeklyUpdates, getWeeklyUpdatesScreen } from '@/apis/catalogue'
import { requireData } from '@/apis/http'
import { useRequest } from '@/composables'
import { useCatalogueList } from '@/features/catalogue/useCatalogueList'
import { setOrder, type ItemId } from '@/store/player'

const SORT_CODES = { asc: 1, desc: 2 }

/**
 * The server identifies a category of the weekly news by an id and a type. The list needs a single id, so both are
 * joined. Without arguments, returns the id for "all categories".
 */
const joinCategoryId = (id: ItemId = '', type: ItemId = '') => `${id}|${type}`
function splitCategoryId(categoryId: ItemId) {
  const [id, type] = String(categoryId).split('|')
  return { id, type }
}

/** Loads the latest lessons of all kinds. Their categories come from another endpoint. */
export function useWeeklyNews() {
  const catalogueList = useCatalogueList({
    allCategoriesId: joinCategoryId(),
    pageSize: 30,
    async load({ currentPage, pageSize, categoryId, order }) {
      const { id: cateId, type } = splitCategoryId(categoryId)
      const request = { pageIndex: currentPage, pageSize, cateId, type, sort: SORT_CODES[order] }
      const response = requireData(await getWeeklyUpdates(request))
      return { entries: response.weeklyUpdatesPojoList, total: response.count }
    },
    getRows: ({ entries }, order) => entries?.map((entry) => ({ ...entry, order })),
    getKey: ({ id, type }) => `${id}_${type}`,
    onOrderChange: setOrder,
  })

  const categories = useRequest(async () => {
    const response = await getWeeklyUpdatesScreen()
    if (!Array.isArray(response)) return []
    return response.map(({ id, type, name }) => ({ code: joinCategoryId(id, type), value: name }))
  })
  watch(categories.data, catalogueList.setCategories)
  // If the categories can't be loaded, the page shows no error. They are requested again when the list has new rows.
  watch(catalogueList.list.rows, () => {
    if (categories.errorMessage.value) void categories.reload()
  })

  return catalogueList
}
