import { watch } from 'vue'
import { RequestError, requireData, type Fields } from '@/apis/http'
import { PERIOD_STATUS, type CONFIRMATION_TYPE } from '@/apis/records/performanceSheets'
import { useDraft, useRequest, useSubmission } from '@/composables'
import { toast } from '@/platform/feedback'
import type { CodeOf } from '@/utils/codes'
import { reloadOrToast } from './reloadOrToast'
import type { SheetKind } from './sheetKinds'
import type { SheetSelectionState } from './useSheetSelection'

interface Confirmation {
  type: CodeOf<typeof CONFIRMATION_TYPE>
  remark: string
}

/** Lets a company confirm the figures of the selected period, or report that they are wrong. */
export function usePeriodConfirmation(kind: SheetKind, selectionRequest: SheetSelectionState['selectionRequest']) {
  const selection = selectionRequest.data

  /** Whether the company can confirm the period, and until when. */
  const statusRequest = useRequest(async () => kind.loadStatus(requireData(selection.value).period), {
    immediate: false,
  })
  watch(
    selection,
    (newSelection) => {
      if (!newSelection) statusRequest.reset()
    },
    { flush: 'sync' }, // The status of the previous period must not be visible, not even for a moment.
  )

  /** Shows the status that was loaded together with the selection. If there is none, loads the status. */
  function refreshStatus() {
    const loadedStatus = selection.value?.status
    if (loadedStatus) statusRequest.data.value = loadedStatus
    else void statusRequest.reload()
  }

  /** Each period has its own draft of a remark. */
  const getDraftKey = () => selection.value && `sheet:${JSON.stringify(selection.value.period)}`
  const { content: remark, clear: clearRemark } = useDraft(getDraftKey, () => '')

  const submitForPeriod = useSubmission<Confirmation & { period: Fields }>({
    isSafeToResend: true,
    async send({ period, ...confirmation }, signal) {
      const isSaved = await kind.confirmPeriod({ ...period, ...confirmation }, { signal })
      if (!isSaved) throw new RequestError('没有保存成功，请重试')
    },
    lostResponseCheck: {
      async wasReceived({ period }) {
        const { status } = await kind.loadStatus(period)
        return status === PERIOD_STATUS.CONFIRMED // Also after the company has reported that the figures are wrong.
      },
    },
    onRejected: statusRequest.reload,
    onSuccess() {
      toast('操作成功')
      clearRemark()
      statusRequest.reset() // Hides the button until the new status is known.
      void statusRequest.reload()
      // The figures may change, because they no longer include unconfirmed refunds.
      void reloadOrToast(selectionRequest)
    },
  })

  /** Returns whether the server has received the confirmation. */
  async function submitConfirmation(confirmation: Confirmation): Promise<boolean> {
    const period = selection.value?.period
    if (!period) return false
    const isReceived = await submitForPeriod({ ...confirmation, period })
    return Boolean(isReceived)
  }

  return { statusRequest, refreshStatus, remark, submitConfirmation }
}
