import { computed, ref, shallowRef, type Ref } from 'vue'
import { requireData } from '@/apis/http'
import type { FilterOption, SectionPage } from '@/apis/records/catalogue'
import { reverseOrder, type ListOrder } from '@/components/list/listOrder'
import { usePagedList, type PagedListState } from '@/composables'
import { setTitle, usePage } from '@/navigation'
import { setPromoteId } from '@/services/promotion'
import type { ItemId } from '@/store/player'

/**
 * How the user has filtered and sorted the list. Text that the user has typed since the latest search isn't included.
 */
interface SectionFilter {
  order: ListOrder
  categoryId: ItemId
  searchText: string
}

interface SectionListOptions<Response, Row> {
  /** Requests one page of the list. */
  load(request: SectionFilter & { currentPage: number; pageSize: number }): Promise<Response | null>
  getRows(response: Response, order: ListOrder): Row[] | undefined
  /** Identifies a row. */
  getKey(row: Row): ItemId
  /** The `categoryId` that the server expects if the user hasn't selected a category. */
  allCategoriesId: ItemId
  pageSize?: number
  /** For lists with recordings, whose order the player has to follow. */
  onOrderChange?(order: ListOrder): unknown
}

export interface SectionListState<Row> {
  list: PagedListState<Row>
  /** How many items the server has found. `undefined` until it has responded. */
  total: Readonly<Ref<number | undefined>>
  order: Readonly<Ref<ListOrder>>
  reverse(): void
  /** The categories that the user can select, with "全部" (all) at the end. Empty if the server has sent none. */
  categories: Readonly<Ref<FilterOption[]>>
  /** For categories that aren't part of the list's response. An empty list doesn't replace the earlier categories. */
  setCategories(categories: FilterOption[] | undefined): void
  categoryId: Readonly<Ref<ItemId>>
  /** The user has selected a category. */
  isFiltered: Readonly<Ref<boolean>>
  selectCategory(categoryId: ItemId): void
  /** The text in the search box. Changing it has no effect before `search` is called. */
  searchText: Ref<string>
  search(): void
}

/**
 * Loads the list of all lessons of one kind, such as all articles. The home tab shows some of them in a section, which
 * leads to this list. The newest lessons come first. The user can search the list, filter it by category and reverse
 * its order. `SectionList` shows it.
 */
export function useSectionList<Response extends SectionPage, Row>(
  options: SectionListOptions<Response, Row>,
): SectionListState<Row> {
  const { getKey, allCategoriesId, pageSize = 20 } = options
  const page = usePage()
  setPromoteId(page.query.promoteId) // Set if another user has shared the link to this page.

  const order = ref<ListOrder>('desc')
  const categoryId = ref(allCategoriesId)
  const searchText = ref('')
  const total = ref<number>()
  const categories = shallowRef<FilterOption[]>([])

  function setCategories(newCategories: FilterOption[] = []) {
    if (newCategories.length) categories.value = [...newCategories, { code: allCategoriesId, value: '全部' }]
  }

  /** Updates everything that is shown around the rows. */
  function updateHeader({ cateName, total: newTotal, categoryPojoList }: SectionPage, isFirstPage: boolean) {
    if (cateName && isFirstPage) setTitle(cateName, page)
    if (newTotal !== undefined) total.value = newTotal
    else if (isFirstPage) total.value = 0
    setCategories(categoryPojoList)
  }

  const list = usePagedList<Row, SectionFilter>({
    getKey,
    size: pageSize,
    getFilter: () => ({ order: order.value, categoryId: categoryId.value, searchText: searchText.value }),
    async load({ page: currentPage, filter, isLatest }) {
      const response = requireData(await options.load({ ...filter, currentPage, pageSize }))
      if (isLatest()) updateHeader(response, currentPage === 1)
      return options.getRows(response, filter.order) ?? []
    },
  })
  const reloadFromTop = () => void list.reload({ clear: true, scrollToTop: true })

  return {
    list,
    total,
    order,
    reverse() {
      order.value = reverseOrder(order.value)
      options.onOrderChange?.(order.value)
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
