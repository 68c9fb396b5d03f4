import { computed, ref, watch } from 'vue'
import { RequestError, required, untold, type Fields } from '@/apis/http'
import { PERIOD_STATUS, type ConfirmationStatus } from '@/apis/records/referral'
import { useWholeLedger } from '@/components/ledger/useLedger'
import { inSeconds, useDraft, useHandIn, useRecord, type RecordState } from '@/habits'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { sameTotals, type Source, type View } from './sources'

export type Sheet = ReturnType<typeof useSheet>

interface Verdict {
  type: number
  remark: string
}

const EVERYBODY = { value: '', label: '全部' }

const readinessOf = ({ status, remainingTime = 0 }: ConfirmationStatus) => ({
  status: Number(status),
  ends: remainingTime > 0 ? inSeconds(remainingTime) : undefined,
})

/** What stays on screen after a failed refresh has nowhere else to say so. */
async function refresh(record: RecordState<unknown>) {
  await record.reload()
  if (record.data.value && record.failure.value) toast(untold(record.failure.value))
}

/**
 * Figures, buyers and confirmation of the period that the page has chosen. All three hang on `asked`, so nothing of an
 * earlier choice is shown, or confirmed, under a later one.
 */
export function useSheet(source: Source, period: () => Fields | undefined, moreFilters: () => Fields = () => ({})) {
  const view: View = usePage().query.type === 'company' ? 'company' : 'sale'
  const company = view === 'company'
  const salesUserId = ref<number | string>(EVERYBODY.value)
  const searchField = ref('')
  const filters = () => ({ ...moreFilters(), salesUserId: salesUserId.value })

  const staff = useRecord(async () => Array.from((await source.salesPeople()) ?? []), { now: company })
  const salesPeople = computed(() => [
    EVERYBODY,
    ...(staff.data.value ?? []).map((one) => ({ value: one.salesUserId, label: one.salesUserName ?? '' })),
  ])

  const waits = { now: false }
  const asked = useRecord(async () => {
    const selection = { period: required(period()), filters: filters(), searchField: searchField.value }
    const { standing, ...fields } = await source.fields(selection, view)
    return { ...selection, ...fields, standing: standing && readinessOf(standing) }
  }, waits)
  async function askFigures() {
    const { figures: fields, filters: narrowing = {}, searchField: words = '' } = asked.data.value ?? {}
    const amounts = (await source.figures[view](fields)) ?? {}
    return { amounts, whole: !words.trim() && !Object.values(narrowing).some(Boolean) }
  }
  const figures = useRecord(askFigures, waits)
  const buyers = useWholeLedger({
    ...waits,
    ask: async () => (await source.buyers[view](asked.data.value?.buyers)) ?? [],
    rows: (sales) => sales,
  })
  const readiness = useRecord(
    async () => readinessOf(required(await source.readiness(asked.data.value?.period))),
    waits,
  )
  const hasFigures = computed(() => Object.keys(figures.data.value?.amounts ?? {}).length > 0)

  watch(
    () => JSON.stringify([period(), filters()]),
    () => {
      for (const record of [asked, figures, readiness]) record.forget()
      if (period()) void asked.reload()
      if (staff.failure.value) void staff.reload()
    },
  )
  watch(
    asked.data,
    (now, before) => {
      if (!now) return
      void refresh(figures)
      void buyers.reload({ clear: !before })
    },
    { flush: 'sync' },
  )
  watch(figures.data, () => {
    if (!company || !hasFigures.value) return
    const { standing } = asked.data.value ?? {}
    if (standing) readiness.data.value = standing
    else void readiness.reload()
  })

  const about = () => asked.data.value && `sheet:${JSON.stringify(asked.data.value.period)}`
  const remark = useDraft(about, () => '')
  const handIn = useHandIn<Verdict & { period: Fields }>({
    single: true,
    async send({ period: confirmed, ...verdict }, signal) {
      const saved = await source.confirm({ ...confirmed, ...verdict }, { signal })
      if (!saved) throw new RequestError('没有保存成功，请重试')
    },
    async arrived({ period: confirmed }) {
      const { status } = required(await source.readiness(confirmed))
      return Number(status) === PERIOD_STATUS.CONFIRMED
    },
    refused: readiness.reload,
    done() {
      toast('操作成功')
      remark.clear()
      readiness.forget()
      void readiness.reload()
      void refresh(asked)
    },
  })

  async function confirm(verdict: Verdict) {
    const { period: shown } = asked.data.value ?? {}
    return shown && handIn({ ...verdict, period: shown })
  }

  /** A company confirms the period as a whole, so it has to see it as a whole. */
  const showsAll = computed(() => Boolean(figures.data.value?.whole) && !asked.busy.value && !figures.busy.value)

  /** The server confirms what stands there by then, and refunds go on meanwhile. Shows the figures anew if they differ. */
  async function isUpToDate(): Promise<boolean> {
    const shown = figures.data.value
    const found = await askFigures()
    if (shown && sameTotals(found.amounts, shown.amounts)) return true
    figures.data.value = found
    void buyers.reload()
    return false
  }

  const search = () => refresh(asked)
  return {
    source,
    view,
    company,
    salesPeople,
    salesUserId,
    searchField,
    asked,
    figures,
    hasFigures,
    showsAll,
    isUpToDate,
    buyers,
    readiness,
    search,
    remark,
    confirm,
  }
}
