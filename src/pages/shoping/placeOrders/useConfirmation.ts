import { computed, shallowRef } from 'vue'
import { RequestError, untold } from '@/apis/http'
import { getAddressList } from '@/apis/shop'
import type { AddressChoice, AddressHandBack } from '@/features/shop/addresses'
import { readCheckout } from '@/features/shop/checkout'
import { useAction, useCover, useRecord } from '@/habits'
import { onShow, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { listOf } from '@/utils/lists'
import { confirmOrder, type Confirmed } from './confirm'

const NO_RECORD = '订单信息获取失败，请刷新重试'

/** The order before it is placed: confirmed on every show, and for each address that the member chooses. */
export function useConfirmation() {
  const page = usePage()
  const cover = useCover()
  /** The address that the next confirmation asks for. */
  let wanted = Number(page.query.newAddressId) || undefined
  /** The address page has changed something since the confirmation on screen. */
  const outdated = shallowRef(false)
  /** Once the order is placed its beans and cart rows are gone, and a new confirmation would tell of another order. */
  const fixed = shallowRef<Confirmed>()

  const record = useRecord(
    async () => {
      const infos = readCheckout()
      if (infos) return confirmOrder(infos, wanted)
      toast(NO_RECORD)
      throw new RequestError(NO_RECORD, { told: true })
    },
    { now: false },
  )

  async function confirm() {
    const found = fixed.value ? undefined : await record.reload()
    if (found) {
      wanted = found.address?.id
      outdated.value = false
    }
    return found
  }
  onShow(confirm)

  /** Under a cover, and with words for a failure. */
  async function confirmNow() {
    const uncover = cover()
    const found = await confirm().finally(uncover)
    if (!found && record.failure.value) toast(untold(record.failure.value))
    return found
  }

  const addresses = shallowRef<AddressChoice[]>([])
  const choosing = shallowRef(false)

  return {
    record,
    fixed,
    outdated,
    addresses,
    choosing,
    confirmed: computed(() => fixed.value ?? record.data.value),
    confirmAgain: useAction(confirmNow),
    openChooser: useAction(async () => {
      addresses.value = listOf(await getAddressList()).map((row) => ({ ...row, isDefault: Boolean(row.state) }))
      choosing.value = true
    }),
    choose: useAction(async (id: number) => {
      const before = wanted
      wanted = id
      if (!(await confirmNow())) wanted = before
    }),
    chooseValue({ newAddressId, fromSaveAddress }: AddressHandBack) {
      wanted = fromSaveAddress && newAddressId
      outdated.value = true
      // The member may be back before the server has answered the address page.
      if (page.view.shown) void confirm()
    },
  }
}
export type Confirmation = ReturnType<typeof useConfirmation>
