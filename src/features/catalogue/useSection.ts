import { ref, shallowRef, type Ref } from 'vue'
import { required } from '@/apis/http'
import type { Option, SectionPage } from '@/apis/records/catalogue'
import { usePaged, type Paged } from '@/habits'
import { setTitle, usePage } from '@/navigation'
import { setPromoteId } from '@/services/promotion'
import type { ItemId } from '@/store/player'
import { turned, type ListOrder } from './order'

interface Choices {
  order: ListOrder
  categoryId: ItemId
  /** What stood in the search box when the first page was asked for. */
  word: string
}

interface SectionOptions<Answer, Row> {
  load(ask: Choices & { currentPage: number; pageSize: number }): Promise<Answer | null>
  rows(answer: Answer, order: ListOrder): Row[] | undefined
  key(row: Row): ItemId
  /** The code of "全部". */
  all: ItemId
  size?: number
  /** Tells the player, so that what it plays next follows the list. */
  onTurn?(order: ListOrder): unknown
}

export interface Section<Row> {
  list: Paged<Row>
  order: Readonly<Ref<ListOrder>>
  total: Readonly<Ref<number | undefined>>
  /** Empty until the server has named some. */
  categories: Readonly<Ref<Option[]>>
  category: Readonly<Ref<ItemId>>
  /** The search box's text. */
  text: Ref<string>
  offer(categories: Option[] | undefined): void
  choose(category: ItemId): void
  turn(): void
  search(): void
}

/** All content of one kind, the newest first: by category, by a word, and turned round. */
export function useSection<Answer extends SectionPage, Row>(options: SectionOptions<Answer, Row>): Section<Row> {
  const { all, key, size = 20 } = options
  const page = usePage()
  setPromoteId(page.query.promoteId)

  const order = ref<ListOrder>('desc')
  const category = ref(all)
  const text = ref('')
  const total = ref<number>()
  const categories = shallowRef<Option[]>([])

  function offer(found: Option[] | undefined) {
    if (found?.length) categories.value = [...found, { code: all, value: '全部' }]
  }

  const list = usePaged<Row, Choices>({
    key,
    size,
    filter: () => ({ order: order.value, categoryId: category.value, word: text.value }),
    async load({ page: currentPage, filter, isLatest }) {
      const answer = required(await options.load({ ...filter, currentPage, pageSize: size }))
      if (isLatest()) {
        if (answer.cateName && currentPage === 1) setTitle(answer.cateName, page)
        total.value = answer.total ?? (currentPage === 1 ? 0 : total.value)
        offer(answer.categoryPojoList)
      }
      return options.rows(answer, filter.order) ?? []
    },
  })
  const startOver = () => void list.reload({ clear: true, toTop: true })

  return {
    list,
    order,
    total,
    categories,
    category,
    text,
    offer,
    search: startOver,
    choose(code) {
      category.value = code
      startOver()
    },
    turn() {
      order.value = turned(order.value)
      options.onTurn?.(order.value)
      startOver()
    },
  }
}
