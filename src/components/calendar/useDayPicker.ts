import { computed, ref, watch, type Ref } from 'vue'
import { useRequest } from '@/composables'
import { getDateToDay } from '@/utils/dates'
import { today } from '@/store/today'
import { getStartOfMonth, type Day } from './days'

/** The server's codes for the period whose marked days it returns. */
const PERIOD = { WEEK: 1, MONTH: 2 }

export interface DayPickerOptions {
  /** `week` shows one week, which the user can expand to a month. */
  layout: 'month' | 'week'
  /** The first day that can be chosen. It must be the first of a month. */
  earliestDay: Day
  /**
   * Loads the marked days of the week or month that contains `flagDate`, as timestamps in ms or as strings such as
   * `2024-03-05`. `flagDate` and `type` are the fields of the server's request.
   */
  loadMarkedDays(period: { flagDate: Day; type: number }): Promise<Array<number | string> | undefined>
}

/** The state of `DayPicker`. */
export function useDayPicker(chosen: Ref<Day>, options: DayPickerOptions) {
  const month = ref(getStartOfMonth(chosen.value))
  const isExpanded = ref(false)
  const showsMonth = computed(() => options.layout === 'month' || isExpanded.value)

  // The marked days are complete dates such as `2024-03-05`. So while those of another month are loading, the previous
  // ones don't mark any wrong day.
  const markedDays = useRequest(async () => {
    const period = showsMonth.value
      ? { flagDate: month.value, type: PERIOD.MONTH }
      : { flagDate: chosen.value, type: PERIOD.WEEK }
    const days = await options.loadMarkedDays(period)
    return new Set(days?.map(getDateToDay))
  })

  // At midnight the page may choose the new day. `post` waits for that.
  watch(today, showChosenDay, { flush: 'post' })

  function changeMonth(step: number) {
    month.value = getStartOfMonth(month.value, step)
    void markedDays.reload()
  }

  /** Returns to the month of the chosen day, in case the user has turned to another one. */
  function showChosenDay() {
    month.value = getStartOfMonth(chosen.value)
    void markedDays.reload()
  }

  function setExpanded(expanded: boolean) {
    isExpanded.value = expanded
    showChosenDay()
  }

  return {
    today,
    month,
    isExpanded,
    showsMonth,
    markedDays,
    changeMonth,
    setExpanded,
    isMarked: (day: Day) => markedDays.data.value?.has(getDateToDay(day)) ?? false,
    canBeChosen: (day: Day) => day >= options.earliestDay && day <= today.value,
    hasPreviousMonth: computed(() => month.value > options.earliestDay),
    hasNextMonth: computed(() => month.value < getStartOfMonth(today.value)),
  }
}
