import { computed, reactive, watch } from 'vue'
import type { Rating } from '@/apis/records/tickets'
import { useAction, useRecord } from '@/habits'
import { toast } from '@/platform/feedback'

type Row = Exclude<keyof Rating, 'opinion'>

interface RatingOptions {
  /** Each row of stars, with its label. */
  rows: Array<[Row, string]>
  /** Without `offered` there is nothing to rate yet. */
  load(): Promise<{ offered: boolean; saved?: Rating }>
  save(rating: Rating): Promise<unknown>
}

/** One rating that is given once. What was chosen stays until the server has a saved one. */
export function useRating({ rows, load, save }: RatingOptions) {
  const record = useRecord(load, { now: false })
  const given = reactive<Rating & { opinion: string }>({ opinion: '' })
  watch(record.data, (found) => Object.assign(given, found?.saved))

  const saved = computed(() => Boolean(record.data.value?.saved))
  const pending = computed(() => !saved.value && rows.some(([row]) => given[row]))

  const submit = useAction(async () => {
    if (!pending.value) return
    if (!rows.every(([row]) => given[row])) return toast('请完成所有评价')
    await save({ ...given })
    record.data.value = { offered: true, saved: { ...given } }
    await record.reload()
  })

  return { rows, record, given, saved, pending, submit }
}
