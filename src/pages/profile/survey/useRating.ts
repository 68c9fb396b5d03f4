import { computed, ref, watch } from 'vue'
import type { Rating } from '@/apis/records/tickets'
import { useDraft, useHandIn, useRecord } from '@/habits'
import { toast } from '@/platform/feedback'
import { sameWords } from '@/utils/text'

type Row = Exclude<keyof Rating, 'opinion'>
type Given = Rating & { opinion: string }

interface RatingOptions {
  /** What is rated. */
  name: string
  /** Each row of stars, with its label. */
  rows: Array<[Row, string]>
  /** Without `offered` there is nothing to rate yet. */
  load(): Promise<{ offered: boolean; saved?: Rating }>
  save(rating: Rating, options: { signal: AbortSignal }): Promise<unknown>
}

/** One rating that is given once. What was chosen and written stays until the server has a saved one. */
export function useRating({ name, rows, load, save }: RatingOptions) {
  const about = () => `rating:${name}`
  const record = useRecord(load, { now: false })
  const { value: draft, taken } = useDraft(about, (): Given => ({ opinion: '' }))
  watch(record.data, (found) => found?.saved && taken('done', draft.value))

  const saved = computed(() => Boolean(record.data.value?.saved))
  const given = computed(() => ({ ...draft.value, ...record.data.value?.saved }))
  const pending = computed(() => !saved.value && rows.some(([row]) => given.value[row]))

  /** What was written for a rating that came too late: the one before, perhaps from another phone, stays. */
  const unsent = ref('')
  const handIn = useHandIn({
    single: true,
    send: (sent: Given, signal) => save(sent, { signal }),
    async arrived(sent) {
      const { saved: found } = await load()
      const isIt = (one: Rating) =>
        sameWords(one.opinion, sent.opinion) && rows.every(([row]) => Number(one[row]) === sent[row])
      return Boolean(found && isIt(found))
    },
    async refused(_, { opinion }) {
      await record.reload()
      if (saved.value && given.value.opinion !== opinion) unsent.value = opinion
    },
    async done(sent) {
      record.data.value = { offered: true, saved: sent }
      await record.reload()
    },
  })
  function submit() {
    if (!pending.value) return
    if (rows.every(([row]) => given.value[row])) void handIn({ ...draft.value })
    else toast('请完成所有评价')
  }

  return { rows, record, draft, given, saved, unsent, pending, submit }
}
