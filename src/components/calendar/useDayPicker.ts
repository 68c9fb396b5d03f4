import { computed, ref, watch, type Ref } from 'vue'
import { useRecord } from '@/habits'
import { getDateToDay } from '@/utils/dates'
import { today } from '@/store/today'
import { monthOf, type Day } from './days'

/** As the server numbers the periods that it gives marks for. */
const PERIOD = { WEEK: 1, MONTH: 2 }

export interface DayPickerOptions {
  /** A week is a strip that opens to its month. */
  layout: 'month' | 'week'
  /** The first day of the first month that can be shown. */
  earliest: Day
  /** Answers the marked days of the week or month that holds `flagDate`, as milliseconds or date texts. */
  marks(period: { flagDate: Day; type: number }): Promise<Array<number | string> | undefined>
}

export function useDayPicker(chosen: Ref<Day>, options: DayPickerOptions) {
  const month = ref(monthOf(chosen.value))
  const unfolded = ref(false)
  const showsMonth = computed(() => options.layout === 'month' || unfolded.value)

  // Whole dates are compared, so the marks of the period before mark nothing wrong while the next ones are on their way.
  const marks = useRecord(async () => {
    const period = showsMonth.value
      ? { flagDate: month.value, type: PERIOD.MONTH }
      : { flagDate: chosen.value, type: PERIOD.WEEK }
    return new Set((await options.marks(period))?.map(getDateToDay))
  })

  // A calendar may stand open at midnight.
  watch(today, () => fold(unfolded.value), { flush: 'post' })

  function turn(step: number) {
    month.value = monthOf(month.value, step)
    void marks.reload()
  }

  function fold(open: boolean) {
    unfolded.value = open
    month.value = monthOf(chosen.value)
    void marks.reload()
  }

  return {
    today,
    month,
    unfolded,
    showsMonth,
    marks,
    turn,
    fold,
    isMarked: (day: Day) => marks.data.value?.has(getDateToDay(day)) ?? false,
    canPick: (day: Day) => day >= options.earliest && day <= today.value,
    hasEarlier: computed(() => month.value > options.earliest),
    hasLater: computed(() => month.value < monthOf(today.value)),
  }
}
