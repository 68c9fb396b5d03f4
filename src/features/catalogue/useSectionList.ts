import { ref, shallowRef, type Ref } from 'vue'
import { requireData } from '@/apis/http'
import type { Option, SectionPage } from '@/apis/records/catalogue'
import { reverseOrder, type ListOrder } from '@/components/list/listOrder'
import { usePagedList, type PagedListState } from '@/composables'
import { setTitle, usePage } from '@/navigation'
import { setPromoteId } from '@/services/promotion'
import type { ItemId } from '@/store/player'

/** The user's choices when the list was last reloaded. They apply to all of its pages. */
interface SectionFilter {
  order: ListOrder
  categoryId: ItemId
  searchText: string
}

interface SectionOptions<Response, Row> {
  load(request: SectionFilter & { currentPage: number; pageSize: number }): Promise<Response | null>
  getRows(response: Response, order: ListOrder): Row[] | undefined
  key(row: Row): ItemId
  /** The id that the server expects for "all categories". */
  allCategoriesId: ItemId
  pageSize?: number
  /** Use it to tell the player, which plays the items in the order of the list. */
  onOrderChange?(order: ListOrder): unknown
}

export interface Section<Row> {
  list: PagedListState<Row>
  total: Readonly<Ref<number | undefined>>
  order: Readonly<Ref<ListOrder>>
  reverse(): void
  /** The categories to choose from, "all" at the end. Empty until the server has sent some. */
  categories: Readonly<Ref<Option[]>>
  /** For categories that aren't part of the list's response. Without any, the earlier ones stay. */
  setCategories(categories: Option[] | undefined): void
  categoryId: Readonly<Ref<ItemId>>
  selectCategory(categoryId: ItemId): void
  /** What the user has typed into the search box. It takes effect with `search`. */
  searchText: Ref<string>
  search(): void
}

/**
 * A section of the catalogue, such as all articles. The user can search it, filter it by category and reverse its
 * order. The newest items come first. `SectionList` draws it.
 */
export function useSection<Response extends SectionPage, Row>(options: SectionOptions<Response, Row>): Section<Row> {
  const { key, allCategoriesId, pageSize = 20 } = options
  const page = usePage()
  setPromoteId(page.query.promoteId)

  const order = ref<ListOrder>('desc')
  const categoryId = ref(allCategoriesId)
  const searchText = ref('')
  const total = ref<number>()
  const categories = shallowRef<Option[]>([])

  function setCategories(newCategories: Option[] | undefined) {
    if (newCategories?.length) categories.value = [...newCategories, { code: allCategoriesId, value: '全部' }]
  }

  const list = usePagedList<Row, SectionFilter>({
    key,
    size: pageSize,
    filter: () => ({ order: order.value, categoryId: categoryId.value, searchText: searchText.value }),
    async load({ page: currentPage, filter, isLatest }) {
      const response = requireData(await options.load({ ...filter, currentPage, pageSize }))
      if (isLatest()) {
        const isFirstPage = currentPage === 1
        if (response.cateName && isFirstPage) setTitle(response.cateName, page)
        total.value = response.total ?? (isFirstPage ? 0 : total.value)
        setCategories(response.categoryPojoList)
      }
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
    selectCategory(newCategoryId) {
      categoryId.value = newCategoryId
      reloadFromTop()
    },
    searchText,
    search: reloadFromTop,
  }
}
