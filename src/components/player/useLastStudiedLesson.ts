import { computed, inject, nextTick, provide, ref, watch, type InjectionKey, type Ref } from 'vue'
import { usePageTimeout } from '@/composables'
import { onShow, scrollPageTo, usePage } from '@/navigation'
import { getLastStudiedLesson, player, playItem, saveLastStudiedLesson, type ItemId } from '@/store/player'
import type { AudioRowData } from './audioRowData'
import { useOutOfView } from './useOutOfView'

interface LastStudiedLessonOptions {
  getColumnId(): ItemId
  getRows(): readonly AudioRowData[]
  /** Returns the `PagedList` that shows the rows, with their `id` as key. */
  getList(): { scrollTo(key: ItemId): Promise<boolean>; isInView(key: ItemId): boolean } | null | undefined
}

export interface LastStudiedLesson {
  /** The id of the lesson that the user studied last. */
  lessonId: Readonly<Ref<number | undefined>>
  /** Whether the lesson is in the list, but the user has scrolled away from it. */
  isOutOfView: Readonly<Ref<boolean>>
  /** Whether the list has opened at the lesson, or at its start if it doesn't contain the lesson. */
  isInitialScrollDone: Readonly<Ref<boolean>>
  scrollToLesson(): Promise<void>
  markAsLastStudied(id: ItemId): void
}

const LAST_STUDIED_LESSON: InjectionKey<LastStudiedLesson> = Symbol('last studied lesson')

/** Returns the result of `useLastStudiedLesson` to the components in its list. Returns `undefined` in other lists. */
export const injectLastStudiedLesson = () => inject(LAST_STUDIED_LESSON, undefined)

/** When the list opens, this many rows are visible above the last studied lesson. */
const ROWS_ABOVE_LESSON = 2

/** After this time, the page has handled the scroll events that `scrollToLesson` causes. */
const SCROLL_EVENTS_DELAY_MS = 150
const waitForNextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

/**
 * Marks the lesson that the user studied last in the list of a column, which is a series of audio lessons, and opens
 * the list there. If the audio player is empty, the lesson is put into it without starting, so that the user can go on
 * with one tap. If the user scrolls away, `BackToLesson` leads back to the lesson.
 */
export function useLastStudiedLesson({ getColumnId, getRows, getList }: LastStudiedLessonOptions): LastStudiedLesson {
  const page = usePage()
  const runLater = usePageTimeout(page)
  const lessonId = ref<number>()
  const isInitialScrollDone = ref(false)
  /** -1 if the lesson isn't in the list. */
  const rowIndex = computed(() => getRows().findIndex((row) => Number(row.id) === lessonId.value))
  const lessonRow = computed<AudioRowData | undefined>(() => getRows()[rowIndex.value])

  const { isOutOfView, updateIsOutOfView } = useOutOfView(() => {
    if (!isInitialScrollDone.value || !lessonRow.value) return false
    return getList()?.isInView(lessonRow.value.id) === false
  })

  function readLastStudiedLesson() {
    lessonId.value = getLastStudiedLesson(getColumnId())
  }

  function refresh() {
    readLastStudiedLesson()
    updateIsOutOfView()
  }

  async function scrollToLesson() {
    if (rowIndex.value < 0) return
    if (rowIndex.value === 0) {
      // Jumps to the top of the page, so that its header shows, too.
      const isSmooth = false
      scrollPageTo(page, 0, isSmooth)
      return
    }
    const topRow = getRows()[Math.max(0, rowIndex.value - ROWS_ABOVE_LESSON)]
    await getList()?.scrollTo(topRow.id)
    // The first scroll relied on estimated heights of the rows. Now that they are rendered, the second one is exact.
    await waitForNextFrame()
    await getList()?.scrollTo(topRow.id)
  }

  async function openListAtLesson() {
    await nextTick()
    await scrollToLesson()
    isInitialScrollDone.value = true
    updateIsOutOfView()
    runLater(SCROLL_EVENTS_DELAY_MS, () => {
      // `scrollToLesson` has collapsed the mini player. Only scrolling by the user should do that.
      player.collapsed = false
      preloadPlayer(lessonRow.value)
    })
  }

  watch(getColumnId, readLastStudiedLesson, { immediate: true })
  onShow(refresh)
  // The player saves the lesson that it starts as the last studied one.
  watch(() => player.item, refresh, { flush: 'post' })
  // Opens the list at the lesson once per page, as soon as the list has rows.
  watch(
    () => getRows().length > 0,
    (hasRows) => {
      if (hasRows && !isInitialScrollDone.value) void openListAtLesson()
    },
    { immediate: true },
  )

  const lastStudiedLesson: LastStudiedLesson = {
    lessonId,
    isOutOfView,
    isInitialScrollDone,
    scrollToLesson,
    markAsLastStudied(id) {
      saveLastStudiedLesson(getColumnId(), id)
      readLastStudiedLesson()
    },
  }
  provide(LAST_STUDIED_LESSON, lastStudiedLesson)
  return lastStudiedLesson
}

/** Puts the lesson into the empty player without starting it, so that the user can go on with one tap. */
function preloadPlayer(lessonRow: AudioRowData | undefined) {
  const isPlayerEmpty = !player.item && !player.pendingItem
  if (!lessonRow?.src || !isPlayerEmpty) return
  const { type, id, order, isAvailable } = lessonRow
  void playItem({ type, id, order, courseBeFree: isAvailable }, { start: false })
}
