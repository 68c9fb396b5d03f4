import { computed, inject, nextTick, provide, ref, watch, type InjectionKey } from 'vue'
import { usePageTimeout } from '@/composables'
import { onHide, onPageScroll, onShow, scrollPageTo, usePage } from '@/navigation'
import { getLastStudiedLesson, player, playItem, saveLastStudiedLesson, type ItemId } from '@/store/player'
import type { AudioRowData } from './audioRowData'

interface LessonList {
  columnId: () => ItemId
  rows: () => readonly AudioRowData[]
  /** The `PagedList` that shows the rows, with their `id` as key. */
  list: () => { scrollTo(key: ItemId): Promise<boolean>; isInView(key: ItemId): boolean } | null | undefined
}

const LAST_STUDIED_LESSON: InjectionKey<ReturnType<typeof createLastStudiedLesson>> = Symbol('last studied lesson')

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

/** For the components in such a list. `undefined` in other lists. */
export const injectLastStudiedLesson = () => inject(LAST_STUDIED_LESSON, undefined)

/** When the list opens, this many rows are visible above the last studied lesson. */
const ROWS_ABOVE_LESSON = 2
/** By then, the page has handled the scroll events that `scrollToLesson` has caused. */
const SCROLL_EVENTS_DELAY_MS = 150
const waitForNextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

function createLastStudiedLesson({ columnId, rows, list }: LessonList) {
  const page = usePage()
  const runLater = usePageTimeout(page)
  const lessonId = ref<number>()
  const isPositioned = ref(false)
  const rowIndex = computed(() => rows().findIndex((row) => Number(row.id) === lessonId.value))

  function readLastStudiedLesson() {
    lessonId.value = getLastStudiedLesson(columnId())
  }
  watch(columnId, readLastStudiedLesson, { immediate: true })

  async function scrollToLesson() {
    if (rowIndex.value < 0) return
    if (rowIndex.value === 0) {
      scrollPageTo(page, 0, false) // so that the page's header shows, too
      return
    }
    const topRow = rows()[Math.max(0, rowIndex.value - ROWS_ABOVE_LESSON)]
    await list()?.scrollTo(topRow.id)
    // The first time, the height of rows that were never drawn is only an estimate.
    await waitForNextFrame()
    await list()?.scrollTo(topRow.id)
  }

  const { isOutOfView, updateIsOutOfView } = useVisibility(() => {
    const lesson = rows()[rowIndex.value]
    const canBeOutOfView = isPositioned.value && lesson !== undefined
    return !canBeOutOfView || (list()?.isInView(lesson.id) ?? true)
  })
  function refresh() {
    readLastStudiedLesson()
    updateIsOutOfView()
  }
  onShow(refresh)
  // The player saves the lesson that it starts as the last studied one.
  watch(() => player.item, refresh, { flush: 'post' })

  async function openListAtLesson() {
    await nextTick()
    await scrollToLesson()
    isPositioned.value = true
    updateIsOutOfView()
    runLater(SCROLL_EVENTS_DELAY_MS, () => {
      // The mini player collapses when the page scrolls down. It should do so only if the user has scrolled.
      player.collapsed = false
      preloadPlayer(rows()[rowIndex.value])
    })
  }
  // Runs once per page, as soon as the list has rows.
  watch(
    () => rows().length > 0,
    (hasRows) => {
      if (hasRows && !isPositioned.value) void openListAtLesson()
    },
    { immediate: true },
  )

  return {
    /** The id of the lesson that the user studied last. */
    lessonId,
    /** The lesson is in the list, but the user has scrolled away from it. */
    isOutOfView,
    /** The list has been scrolled to the lesson. Until then a placeholder covers it. */
    isPositioned,
    scrollToLesson,
    markAsLastStudied(id: ItemId) {
      saveLastStudiedLesson(columnId(), id)
      readLastStudiedLesson()
    },
  }
}

/**
 * Keeps `isOutOfView` up to date while the user scrolls. `measureIsInView` is only called while the page is visible.
 */
function useVisibility(measureIsInView: () => boolean) {
  const page = usePage()
  const isOutOfView = ref(false)
  let frame = 0

  function updateIsOutOfView() {
    // While another page covers this one, the position of its rows can't be measured.
    isOutOfView.value = page.view.isVisible && !measureIsInView()
  }
  onHide(() => {
    isOutOfView.value = false
  })
  onPageScroll(() => {
    cancelAnimationFrame(frame)
    frame = requestAnimationFrame(updateIsOutOfView)
  })
  return { isOutOfView, updateIsOutOfView }
}

/** Puts the lesson into the empty player without starting it, so that the user can go on with one tap. */
function preloadPlayer(lesson: AudioRowData | undefined) {
  const isPlayerEmpty = !player.item && !player.pendingItem
  if (!lesson?.src || !isPlayerEmpty) return
  const { type, id, order, isAvailable } = lesson
  void playItem({ type, id, order, courseBeFree: isAvailable }, { start: false })
}
