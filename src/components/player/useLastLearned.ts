import { computed, inject, nextTick, provide, ref, watch, type InjectionKey } from 'vue'
import { useLater } from '@/habits'
import { onHide, onPageScroll, onShow, scrollPageTo, usePage } from '@/navigation'
import { lastLesson, player, playItem, rememberLesson, type ItemId } from '@/store/player'

/** A row of a list of recordings. */
export interface AudioRowData {
  id: ItemId
  /** The item's kind. */
  type: number
  order: 'asc' | 'desc'
  title: string
  date?: string | number
  /** As it is shown: from ten thousand on a text with "万". */
  counts: number | string
  /** Without an address the row can't be played. */
  src?: string
  /** There is a film, too. */
  hasVideo?: boolean
  free?: boolean
  heard?: boolean
  /** Marks the lesson last studied in a column. */
  courseId?: ItemId
}

interface ListBox {
  scrollTo(key: ItemId): Promise<boolean>
  isInView(key: ItemId): boolean
}
const nextFrame = () => new Promise((done) => requestAnimationFrame(done))
const JUMP_MS = 150

function build(page: {
  columnId: () => ItemId
  rows: () => readonly AudioRowData[]
  list: () => ListBox | null | undefined
}) {
  const here = usePage()
  const later = useLater(here)
  const courseId = ref<number>()
  const away = ref(false)
  const settled = ref(false)
  const at = computed(() =>
    courseId.value ? page.rows().findIndex((row) => Number(row.courseId) === courseId.value) : -1,
  )

  const look = () => {
    courseId.value = lastLesson(page.columnId())
  }
  const check = () => {
    away.value = at.value >= 0 && settled.value && page.list()?.isInView(page.rows()[at.value].courseId!) === false
  }

  /** Brings the lesson into view, two rows below the top. */
  async function goBack() {
    if (at.value < 0) return
    if (at.value === 0) return scrollPageTo(here, 0, false)
    const row = page.rows()[Math.max(0, at.value - 2)].courseId!
    await page.list()?.scrollTo(row)
    await nextFrame() // rows that were never drawn had only a guessed height
    await page.list()?.scrollTo(row)
  }

  /** The first time that the list is there it stands at the lesson, which is laid ready if nothing else was chosen. */
  async function begin() {
    await nextTick()
    await goBack()
    settled.value = true
    check()
    later(JUMP_MS, () => {
      player.collapsed = false // it wasn't the member who scrolled
      const row = page.rows()[at.value]
      if (row?.src && !player.item && !player.wanted)
        void playItem({ type: row.type, id: row.id, order: row.order, courseBeFree: row.free }, { start: false })
    })
  }

  watch(page.columnId, look, { immediate: true })
  watch(
    () => page.rows().length > 0,
    (there) => {
      if (there && !settled.value) void begin()
    },
    { immediate: true },
  )
  watch(
    () => player.item,
    () =>
      nextTick(() => {
        look()
        check()
      }),
  )
  onShow(() => {
    look()
    check()
  })
  onHide(() => {
    away.value = false
  })
  let frame = 0
  onPageScroll(() => {
    cancelAnimationFrame(frame)
    frame = requestAnimationFrame(check)
  })

  return {
    courseId,
    /** The marked row is there, out of sight. */
    away,
    /** The list stands where it should: what covered it can go. */
    settled,
    goBack,
    remember(id: ItemId) {
      rememberLesson(page.columnId(), id)
      look()
    },
  }
}

const LAST_LEARNED: InjectionKey<ReturnType<typeof build>> = Symbol('last learned')

/** For lists of a column's lessons (`PagedList` with `courseId` as key): marks the last one studied and leads back to it. */
export function useLastLearned(page: Parameters<typeof build>[0]) {
  const lesson = build(page)
  provide(LAST_LEARNED, lesson)
  return lesson
}
export const lastLearnedHere = () => inject(LAST_LEARNED, undefined)
