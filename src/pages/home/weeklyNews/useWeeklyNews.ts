import { watch } from 'vue'
import { getWeeklyUpdates, getWeeklyUpdateFilters } from '@/apis/catalogue'
import { requireData } from '@/apis/http'
import { useRequest } from '@/composables'
import { useCatalogueList } from '@/features/catalogue/useCatalogueList'
import { setOrder as setPlayerOrder, type ItemId } from '@/store/player'
import { toList } from '@/utils/lists'

const SORT_CODES = { asc: 1, desc: 2 }

/**
 * The server identifies a category of the weekly news by an id and a type. The list needs a single id, so both are
 * joined.
 */
const joinCategoryId = (id: ItemId, type: ItemId) => `${id}|${type}`
function splitCategoryId(categoryId: ItemId) {
  const [id, type] = String(categoryId).split('|')
  return { id, type }
}

/** For all categories, the server expects an empty id and an empty type. */
const ALL_CATEGORIES_ID = joinCategoryId('', '')

/** The list of the latest lessons of all kinds, which the user can filter by category. */
export function useWeeklyNews() {
  const catalogueList = useCatalogueList({
    allCategoriesId: ALL_CATEGORIES_ID,
    pageSize: 30,
    async load({ currentPage, pageSize, categoryId, order }) {
      const { id: cateId, type } = splitCategoryId(categoryId)
      const request = { pageIndex: currentPage, pageSize, cateId, type, sort: SORT_CODES[order] }
      const response = requireData(await getWeeklyUpdates(request))
      return { entries: response.weeklyUpdatesPojoList, total: response.count }
    },
    // Each row has the order of the list, because the player continues in this order.
    getRows: ({ entries }, order) => toList(entries).map((entry) => ({ ...entry, order })),
    getKey: ({ id, type }) => `${id}_${type}`,
    onOrderChange: setPlayerOrder,
  })

  const categoriesRequest = useRequest(async () => {
    const categories = toList(await getWeeklyUpdateFilters())
    return categories.map(({ id = '', type = '', name }) => ({ code: joinCategoryId(id, type), value: name }))
  })
  watch(categoriesRequest.data, catalogueList.setCategories)
  // If the categories can't be loaded, the page shows no error. They are requested again when new rows arrive, because
  // the connection works again then.
  watch(catalogueList.list.rows, () => {
    if (categoriesRequest.errorMessage.value) void categoriesRequest.reload()
  })

  return catalogueList
}
