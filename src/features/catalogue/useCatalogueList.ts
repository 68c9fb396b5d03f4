import { computed, ref, shallowRef, type Ref } from 'vue'
import { requireData } from '@/apis/http'
import type { FilterOption, SectionPage } from '@/apis/records/catalogue'
import { reverseOrder, type ListOrder } from '@/components/list/listOrder'
import { usePagedList, type PagedListState } from '@/composables'
import { setTitle, usePage } from '@/navigation'
import { setPromoter } from '@/services/promotion'
import type { ItemId } from '@/store/player'

/** What the user had chosen when the list was last reloaded. */
interface ListFilter {
  order: ListOrder
  categoryId: ItemId
  searchText: string
}

interface CatalogueListOptions<ListPage, Row> {
  /** Requests one page of the list. */
  load(request: ListFilter & { currentPage: number; pageSize: number }): Promise<ListPage | null>
  getRows(response: ListPage, order: ListOrder): Row[] | undefined
  /** Identifies a row. */
  getKey(row: Row): ItemId
  /** The `categoryId` that the server expects if the user hasn't selected a category. */
  allCategoriesId: ItemId
  pageSize?: number
  /** Runs when the user reverses the order. In a list with recordings, the player has to follow the new order. */
  onOrderChange?(order: ListOrder): unknown
}

export interface CatalogueListState<Row> {
  list: PagedListState<Row>
  /** How many items the server has found. `undefined` until it has responded. */
  total: Readonly<Ref<number | undefined>>
  order: Readonly<Ref<ListOrder>>
  reverse(): void
  /** The categories that the user can select, with "全部" (all) at the end. Empty if the server has sent none. */
  categories: Readonly<Ref<FilterOption[]>>
  /**
   * Sets the categories if they aren't part of the list's response. An empty list is ignored, because the server may
   * leave out the categories after the first response.
   */
  setCategories(categories: FilterOption[] | undefined): void
  categoryId: Readonly<Ref<ItemId>>
  /** Whether the user has selected a category. */
  isFiltered: Readonly<Ref<boolean>>
  selectCategory(categoryId: ItemId): void
  /** The text in the search box. It takes effect with the next reload: a search, another category or another order. */
  searchText: Ref<string>
  search(): void
}

/**
 * Loads the list of all lessons of one kind, such as all articles, the newest first. The user can search the list,
 * filter it by category and reverse its order. `CatalogueList` shows it.
 */
export function useCatalogueList<ListPage extends SectionPage, Row>(
  options: CatalogueListOptions<ListPage, Row>,
): CatalogueListState<Row> {
  const { load: loadPage, getRows, getKey, allCategoriesId, pageSize = 20, onOrderChange } = options
  const page = usePage()
  // If another user has shared the link to this page, the query says who.
  setPromoter(page.query.promoteId)

  const order = ref<ListOrder>('desc')
  const categoryId = ref(allCategoriesId)
  const searchText = ref('')
  const total = ref<number>()
  const categories = shallowRef<FilterOption[]>([])

  function setCategories(newCategories: FilterOption[] = []) {
    if (newCategories.length) categories.value = [...newCategories, { code: allCategoriesId, value: '全部' }]
  }

  /** Updates the title of the page, the number of items and the categories. */
  function updateHeader({ cateName: sectionName, total: newTotal, categoryPojoList }: SectionPage, pageNumber: number) {
    if (pageNumber === 1) {
      if (sectionName) setTitle(sectionName, page)
      total.value = newTotal ?? 0 // Without a total, the list is empty.
    } else if (newTotal !== undefined) {
      total.value = newTotal
    }
    setCategories(categoryPojoList)
  }

  const list = usePagedList<Row, ListFilter>({
    getKey,
    size: pageSize,
    getFilter: () => ({ order: order.value, categoryId: categoryId.value, searchText: searchText.value }),
    async load({ page: currentPage, filter, isLatest }) {
      const response = requireData(await loadPage({ ...filter, currentPage, pageSize }))
      // The user may have changed the filter while this page was loading.
      if (isLatest()) updateHeader(response, currentPage)
      return getRows(response, filter.order) ?? []
    },
  })
  const reloadFromTop = () => void list.reload({ clear: true, scrollToTop: true })

  return {
    list,
    total,
    order,
    reverse() {
      order.value = reverseOrder(order.value)
      onOrderChange?.(order.value)
      reloadFromTop()
    },
    categories,
    setCategories,
    categoryId,
    isFiltered: computed(() => categoryId.value !== allCategoriesId),
    selectCategory(newCategoryId) {
      categoryId.value = newCategoryId
      reloadFromTop()
    },
    searchText,
    search: reloadFromTop,
  }
}
