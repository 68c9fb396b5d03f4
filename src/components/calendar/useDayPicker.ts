import { computed, ref, watch, type Ref } from 'vue'
import { useRequest } from '@/composables'
import { formatDay as toDateText } from '@/utils/dates'
import { today } from '@/store/today'
import { toList } from '@/utils/lists'
import { getDaysOfMonth, getStartOfMonth, weekRange as getDaysOfWeek, type Day } from './days'

/** The server's codes for the period whose marked days it returns. */
const PERIOD = { WEEK: 1, MONTH: 2 }

export interface DayPickerOptions {
  /** `week` shows one week, which the user can expand to a month. */
  layout: 'month' | 'week'
  /** The first day that can be selected. */
  earliestDay: Day
  /**
   * Loads the marked days of the week or month that contains `flagDate`, as timestamps in ms or as strings such as
   * `2024-03-05`. The caller passes `flagDate` and `type`, which is one of `PERIOD`, on to the server.
   */
  loadMarkedDays(period: { flagDate: Day; type: number }): Promise<Array<number | string> | undefined>
}

/**
 * The state of `DayPicker`. `options` are the component's props. They are read each time, since `layout` and
 * `earliestDay` may change.
 */
export function useDayPicker(selectedDay: Ref<Day>, options: DayPickerOptions) {
  const visibleMonth = ref(getStartOfMonth(selectedDay.value))
  const isExpanded = ref(false)
  const showsMonth = computed(() => options.layout === 'month' || isExpanded.value)
  const visibleDays = computed(() =>
    showsMonth.value ? getDaysOfMonth(visibleMonth.value) : getDaysOfWeek(selectedDay.value),
  )

  /**
   * The marked days, as complete dates such as `2024-03-05`. While those of another month are loading, the old ones may
   * stay: they match no day of the new month.
   */
  const markedDaysRequest = useRequest(async () => {
    const period = showsMonth.value
      ? { flagDate: visibleMonth.value, type: PERIOD.MONTH }
      : { flagDate: selectedDay.value, type: PERIOD.WEEK }
    const days = await options.loadMarkedDays(period)
    return new Set(toList(days).map((day) => toDateText(day)))
  })

  // At midnight, the page may select the new day. With `flush: 'post'` this runs after the page has done so.
  watch(today, showSelectedDay, { flush: 'post' })

  /** Shows the month of the selected day, in case the user has turned to another one, and loads the marks again. */
  function showSelectedDay() {
    visibleMonth.value = getStartOfMonth(selectedDay.value)
    void markedDaysRequest.reload()
  }

  return {
    visibleMonth,
    visibleDays,
    /** Whether a week is expanded to its month. Always false with the layout `month`. */
    isExpanded,
    markedDaysRequest,
    isMarked: (day: Day) => markedDaysRequest.data.value?.has(toDateText(day)) ?? false,
    canSelect: (day: Day) => day >= options.earliestDay && day <= today.value,
    hasPreviousMonth: computed(() => showsMonth.value && visibleMonth.value > getStartOfMonth(options.earliestDay)),
    hasNextMonth: computed(() => showsMonth.value && visibleMonth.value < getStartOfMonth(today.value)),
    changeMonth(step: number) {
      visibleMonth.value = getStartOfMonth(visibleMonth.value, step)
      void markedDaysRequest.reload()
    },
    /** Shows the whole month or only the week of the selected day, and loads the marks again. */
    setExpanded(expanded: boolean) {
      isExpanded.value = expanded
      showSelectedDay()
    },
  }
}
