import { computed, inject, nextTick, provide, ref, watch, type InjectionKey } from 'vue'
import { usePageTimeout } from '@/composables'
import { onHide, onPageScroll, onShow, scrollPageTo, usePage } from '@/navigation'
import { getLastStudiedLesson, player, playItem, saveLastStudiedLesson, type ItemId } from '@/store/player'

/** A row in a list of recordings. */
export interface AudioRowData {
  id: ItemId
  /** The item's type, one of `ITEM_TYPE`. */
  type: number
  order: 'asc' | 'desc'
  title: string
  date?: string | number
  /** The number of plays; from ten thousand on a text with "万". */
  counts: number | string
  /** Without an address the row can't be played. */
  src?: string
  /** The lesson also has a video. */
  hasVideo?: boolean
  /** The user may study the lesson to the end, because its column is free or bought. */
  free?: boolean
  /** The user has listened to it before. */
  wasPlayed?: boolean
  /** Only for lessons of a column: the last one that the user studied is marked. */
  courseId?: ItemId
}

interface LessonList {
  columnId: () => ItemId
  rows: () => readonly AudioRowData[]
  /** The `PagedList` that shows the rows, with `courseId` as their key. */
  list: () => { scrollTo(key: ItemId): Promise<boolean>; isInView(key: ItemId): boolean } | null | undefined
}

/**
 * For the list of a column, which is a series of audio lessons. Marks the lesson that the user studied last, and opens
 * the list there. If the audio player is empty, the lesson is put into it without starting, so that the user can go on
 * with one tap. If the user scrolls away, `BackToLesson` leads back to the lesson.
 */
export function useLastStudiedLesson(lessons: LessonList) {
  const lesson = createLastStudiedLesson(lessons)
  provide(LAST_STUDIED_LESSON, lesson)
  return lesson
}

/** For the parts of such a list. `undefined` in other lists. */
export const injectLastStudiedLesson = () => inject(LAST_STUDIED_LESSON, undefined)

const LAST_STUDIED_LESSON: InjectionKey<ReturnType<typeof createLastStudiedLesson>> = Symbol('last studied lesson')

/** The last studied lesson appears below this many other rows. */
const ROWS_ABOVE_LESSON = 2
const WAIT_FOR_SCROLL_MS = 150
const waitForNextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

function createLastStudiedLesson({ columnId, rows, list }: LessonList) {
  const page = usePage()
  const runLater = usePageTimeout(page)
  const courseId = ref<number>()
  const isOutOfView = ref(false)
  const isPositioned = ref(false)
  const rowIndex = computed(() =>
    courseId.value ? rows().findIndex((row) => Number(row.courseId) === courseId.value) : -1,
  )

  function updateLesson() {
    courseId.value = getLastStudiedLesson(columnId())
  }
  function updateVisibility() {
    const row = rows()[rowIndex.value]
    isOutOfView.value = isPositioned.value && row !== undefined && list()?.isInView(row.courseId!) === false
  }
  function update() {
    updateLesson()
    updateVisibility()
  }

  async function scrollToLesson() {
    if (rowIndex.value < 0) return
    if (rowIndex.value === 0) {
      scrollPageTo(page, 0, false) // so that the page's header shows, too
      return
    }
    const topRow = rows()[Math.max(0, rowIndex.value - ROWS_ABOVE_LESSON)].courseId!
    await list()?.scrollTo(topRow)
    // The first time, the height of rows that were never drawn is only an estimate.
    await waitForNextFrame()
    await list()?.scrollTo(topRow)
  }

  /** Runs once, as soon as the list has rows. */
  async function openListAtLesson() {
    await nextTick()
    await scrollToLesson()
    isPositioned.value = true
    updateVisibility()
    runLater(WAIT_FOR_SCROLL_MS, () => {
      // The mini player hides when the page scrolls down. This time it wasn't the user who has scrolled.
      player.collapsed = false
      const row = rows()[rowIndex.value]
      if (!row?.src || player.item || player.pendingItem) return
      void playItem({ type: row.type, id: row.id, order: row.order, courseBeFree: row.free }, { start: false })
    })
  }

  watch(columnId, updateLesson, { immediate: true })
  watch(
    () => rows().length > 0,
    (hasRows) => {
      if (hasRows && !isPositioned.value) void openListAtLesson()
    },
    { immediate: true },
  )
  // The lesson that the player starts is now the last studied one.
  watch(
    () => player.item,
    () => nextTick(update),
  )
  onShow(update)
  // While another page covers the list, the position of its rows can't be measured.
  onHide(() => {
    isOutOfView.value = false
  })
  let frame = 0
  onPageScroll(() => {
    cancelAnimationFrame(frame)
    frame = requestAnimationFrame(updateVisibility)
  })

  return {
    /** The id of the lesson that the user studied last. */
    courseId,
    /** The lesson is in the list, but the user has scrolled away from it. */
    isOutOfView,
    /** The list has been scrolled to the lesson. Until then a placeholder covers it. */
    isPositioned,
    scrollToLesson,
    markAsLastStudied(id: ItemId) {
      saveLastStudiedLesson(columnId(), id)
      updateLesson()
    },
  }
}
