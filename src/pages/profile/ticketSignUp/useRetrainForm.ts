import { computed, watch } from 'vue'
import { requireData } from '@/apis/http'
import { offlineTicketApplyInfo } from '@/apis/tickets'
import { UNSAVED_PERSONAL_DATA } from '@/components/form/person/unsavedWarnings'
import { usePerson } from '@/components/form/person/usePerson'
import { cleanPhone } from '@/components/form/text'
import { useLeaveGuard, useRequest } from '@/composables'
import { isAttendeeComplete, ATTENDEE_FIELDS } from '@/features/tickets/identity'
import { usePage } from '@/navigation'

/** The `payType` in the route with which the user exchanges a voucher. */
const EXCHANGE = '6'
const PHONE_FIELD = { label: '手机号', maxLength: 11, clean: cleanPhone, placeholder: '请输入手机号' }

/** Loads the price of a ticket to attend a class again, and returns the fields for the user's personal details. */
export function useRetrainForm() {
  const { activityId, payType } = usePage().query
  const isExchange = payType === EXCHANGE

  const request = useRequest(async () => {
    const form = requireData(await offlineTicketApplyInfo({ activityId }))
    return { ...form, price: isExchange ? 0 : requireData(form.ticketPrice) }
  })

  const person = usePerson({ phone: PHONE_FIELD, ...ATTENDEE_FIELDS })
  watch(request.data, (form) => person.prefill({ phone: form?.telphone, name: form?.name, identity: form?.idNumber }))
  useLeaveGuard({ getLossWarning: () => person.hasInput() && UNSAVED_PERSONAL_DATA })

  return {
    activityId,
    isExchange,
    request,
    person,
    isComplete: computed(() => Boolean(person.fields.phone.value) && isAttendeeComplete(person)),
  }
}
