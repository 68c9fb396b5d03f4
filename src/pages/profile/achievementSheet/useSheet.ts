import { computed, ref, watch } from 'vue'
import { RequestError, requireData, getUnshownMessage, type Fields } from '@/apis/http'
import { PERIOD_STATUS, type ConfirmationStatus } from '@/apis/records/referral'
import { useUnpagedLedger } from '@/components/ledger/useLedger'
import { secondsFromNow, useDraft, useSubmission, useRequest, type RequestState } from '@/composables'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { hasSameTotals, type Source, type View } from './sources'

export type Sheet = ReturnType<typeof useSheet>

interface Verdict {
  type: number
  remark: string
}

const EVERYBODY = { value: '', label: '全部' }

/**
 * The figures and buyers of a period, and its confirmation by the company.
 *
 * `selectionRequest` holds the fields that belong to the user's current choice. Everything else is loaded with these fields. So when the
 * user chooses another period, nothing of the previous one is shown or confirmed any more.
 */
export function useSheet(
  source: Source,
  getPeriod: () => Fields | undefined,
  getMoreFilters: () => Fields = () => ({}),
) {
  const view: View = usePage().query.type === 'company' ? 'company' : 'sale'
  const isCompany = view === 'company'
  const salesUserId = ref<number | string>(EVERYBODY.value)
  const searchField = ref('')
  const getFilters = () => ({ ...getMoreFilters(), salesUserId: salesUserId.value })

  const staff = useRequest(async () => Array.from((await source.salesPeople()) ?? []), { immediate: isCompany })
  const salesPeople = computed(() => {
    const people = staff.data.value ?? []
    return [EVERYBODY, ...people.map((person) => ({ value: person.salesUserId, label: person.salesUserName ?? '' }))]
  })

  const selectionRequest = useRequest(
    async () => {
      const selection = { period: requireData(getPeriod()), filters: getFilters(), searchField: searchField.value }
      const { status, ...fields } = await source.fields(selection, view)
      return { ...selection, ...fields, status: status && toReadiness(status) }
    },
    { immediate: false },
  )
  const figures = useRequest(loadFigures, { immediate: false })
  const buyers = useUnpagedLedger({
    immediate: false,
    load: async () => (await source.buyers[view](selectionRequest.data.value?.buyers)) ?? [],
    getRows: (sales) => sales,
  })
  /** Whether the company can confirm the period now. */
  const readiness = useRequest(
    async () => toReadiness(requireData(await source.readiness(selectionRequest.data.value?.period))),
    {
      immediate: false,
    },
  )
  const hasFigures = computed(() => Object.keys(figures.data.value?.amounts ?? {}).length > 0)

  /** `whole`: the figures are those of the whole period, without a search or a filter. */
  async function loadFigures() {
    const { figures: fields, filters = {}, searchField: query = '' } = selectionRequest.data.value ?? {}
    const amounts = (await source.figures[view](fields)) ?? {}
    const isFiltered = Object.values(filters).some(Boolean)
    return { amounts, whole: !query.trim() && !isFiltered }
  }

  watch(
    () => JSON.stringify([getPeriod(), getFilters()]),
    () => {
      for (const request of [selectionRequest, figures, readiness]) request.reset()
      if (getPeriod()) void selectionRequest.reload()
      if (staff.error.value) void staff.reload()
    },
  )
  watch(
    selectionRequest.data,
    (fields, previousFields) => {
      if (!fields) return
      void reloadOrToast(figures)
      void buyers.reload({ clear: !previousFields })
    },
    { flush: 'sync' },
  )
  watch(figures.data, () => {
    if (!isCompany || !hasFigures.value) return
    const { status } = selectionRequest.data.value ?? {}
    if (status) readiness.data.value = status
    else void readiness.reload()
  })

  const getDraftKey = () => selectionRequest.data.value && `sheet:${JSON.stringify(selectionRequest.data.value.period)}`
  const remark = useDraft(getDraftKey, () => '')
  const submit = useSubmission<Verdict & { period: Fields }>({
    isUnique: true,
    async send({ period, ...verdict }, signal) {
      const isSaved = await source.confirm({ ...period, ...verdict }, { signal })
      if (!isSaved) throw new RequestError('没有保存成功，请重试')
    },
    receiptCheck: {
      async wasReceived({ period }) {
        const { status } = requireData(await source.readiness(period))
        return Number(status) === PERIOD_STATUS.CONFIRMED
      },
    },
    onRejected: readiness.reload,
    onSuccess() {
      toast('操作成功')
      remark.clear()
      readiness.reset()
      void readiness.reload()
      void reloadOrToast(selectionRequest)
    },
  })

  async function confirm(verdict: Verdict) {
    const period = selectionRequest.data.value?.period
    return period && submit({ ...verdict, period })
  }

  /** A company confirms the whole period, so it has to see the figures of the whole period. */
  const isUnfiltered = computed(
    () => Boolean(figures.data.value?.whole) && !selectionRequest.isFetching.value && !figures.isFetching.value,
  )

  /**
   * Loads the figures again before a confirmation, because the server confirms its current ones, and a refund may have changed
   * them. If they have changed, they are shown, and the result is false.
   */
  async function isUpToDate(): Promise<boolean> {
    const shownFigures = figures.data.value
    const currentFigures = await loadFigures()
    if (shownFigures && hasSameTotals(currentFigures.amounts, shownFigures.amounts)) return true
    figures.data.value = currentFigures
    void buyers.reload()
    return false
  }

  return {
    source,
    view,
    isCompany,
    salesPeople,
    salesUserId,
    searchField,
    selectionRequest,
    figures,
    hasFigures,
    isUnfiltered,
    isUpToDate,
    buyers,
    readiness,
    search: () => reloadOrToast(selectionRequest),
    remark,
    confirm,
  }
}

/** `ends`: until then the company can confirm the period, in ms. */
const toReadiness = ({ status, remainingTime = 0 }: ConfirmationStatus) => ({
  status: Number(status),
  endsAt: remainingTime > 0 ? secondsFromNow(remainingTime) : undefined,
})

/** If a refresh fails, the page still shows the older data and no error. So the user gets a toast. */
async function reloadOrToast(request: RequestState<unknown>) {
  await request.reload()
  if (request.data.value && request.error.value) toast(getUnshownMessage(request.error.value))
}
