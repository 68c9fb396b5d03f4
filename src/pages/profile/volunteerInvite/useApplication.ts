import { addOrUpdateVlVolunteerInfo, getVolunteer } from '@/apis/activity'
import { requireData } from '@/apis/http'
import { getPersonError, toPerson, toPersonFields } from '@/features/archives/person'
import { useDraft, useSubmission, useRequest } from '@/composables'
import { onReturn, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goBindPhone } from '@/services/bindPhone'
import { requirePhone } from '@/store/gate'
import { lacksPhone, session } from '@/store/session'

/** The application to become a volunteer, after an invitation by another one. */
export function useApplication() {
  const { promoteId } = usePage().query
  const { value: person, removeSent } = useDraft(
    () => 'volunteer',
    () => toPerson({}),
    { unstoredFields: ['phone'] }, // It is the account's phone number, which the user doesn't enter.
  )
  let hasApplied = false
  let hasOpenedPhonePage = false

  const isVolunteer = useRequest(async () => {
    const { status } = requireData(await getVolunteer())
    if (status || hasApplied) return true
    if (!lacksPhone()) {
      person.value.phone = session.userinfo.telephone ?? ''
    } else if (!hasOpenedPhonePage) {
      // Only once. Otherwise the user couldn't come back from there without binding a phone number.
      hasOpenedPhonePage = true
      void goBindPhone()
    }
    return false
  })
  onReturn(isVolunteer.reload)

  const submitApplication = useSubmission({
    isUnique: true,
    send: (fields: ReturnType<typeof toPersonFields>, signal) =>
      addOrUpdateVlVolunteerInfo({ ...fields, seniorId: promoteId || 0 }, { signal }),
    receiptCheck: { wasReceived: async () => Boolean(requireData(await getVolunteer()).status) },
    onSuccess() {
      toast('申请成功')
      removeSent(person.value)
      hasApplied = true
      isVolunteer.data.value = true
    },
    verb: '申请',
  })

  function apply() {
    if (!requirePhone()) return
    const error = getPersonError(person.value, 'volunteer')
    if (error) toast(error)
    else void submitApplication(toPersonFields(person.value))
  }

  return { person, isVolunteer, apply }
}
