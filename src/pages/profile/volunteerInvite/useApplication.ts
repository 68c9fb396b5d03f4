import { addOrUpdateVlVolunteerInfo, getVolunteer } from '@/apis/archives'
import { requireData } from '@/apis/http'
import { createBlankPerson, getPersonError, toPersonFields } from '@/features/archives/person'
import { useDraft, useSubmission, useRequest } from '@/composables'
import { onReturn, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goBindPhone } from '@/services/bindPhone'
import { requirePhone } from '@/store/gate'
import { lacksPhone, session } from '@/store/session'

/** The application to become a volunteer. The user has been invited by another volunteer. */
export function useApplication() {
  const { promoteId: inviterId } = usePage().query
  const { content: person, removeSent } = useDraft(() => 'volunteer', createBlankPerson, { unstoredFields: ['phone'] })
  let hasApplied = false

  const isVolunteer = useRequest(async () => {
    const { status } = requireData(await getVolunteer())
    // The response may be older than the application.
    if (status || hasApplied) return true
    fillInPhone()
    return false
  })
  onReturn(isVolunteer.reload)

  let hasOpenedPhonePage = false
  /**
   * The phone number is that of the user's account. Without one, the user first has to bind a phone number to the
   * account.
   */
  function fillInPhone() {
    if (!lacksPhone()) {
      person.value.phone = session.userinfo.telephone ?? ''
      return
    }
    // The page opens only once. Otherwise the user couldn't come back from there without binding a phone number.
    if (hasOpenedPhonePage) return
    hasOpenedPhonePage = true
    void goBindPhone()
  }

  const submitApplication = useSubmission({
    verb: '申请',
    isIdempotent: true,
    send: (fields: ReturnType<typeof toPersonFields>, signal) =>
      addOrUpdateVlVolunteerInfo({ ...fields, seniorId: inviterId || 0 }, { signal }),
    lostResponseCheck: { wasReceived: async () => Boolean(requireData(await getVolunteer()).status) },
    onSuccess() {
      toast('申请成功')
      removeSent(person.value)
      hasApplied = true
      isVolunteer.data.value = true
    },
  })

  function apply() {
    if (!requirePhone()) return
    const error = getPersonError(person.value, 'volunteer')
    if (error) toast(error)
    else void submitApplication(toPersonFields(person.value))
  }

  return { person, isVolunteer, apply }
}
