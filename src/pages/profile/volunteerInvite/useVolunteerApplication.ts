import { addOrUpdateVlVolunteerInfo, getVolunteer } from '@/apis/archives'
import { requireData } from '@/apis/http'
import { createBlankPerson, getPersonError, toPersonFields } from '@/features/archives/person'
import { useDraft, useSubmission, useRequest } from '@/composables'
import { onReturn, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goBindPhone } from '@/services/bindPhone'
import { requirePhone } from '@/store/gate'
import { lacksPhone, session } from '@/store/session'

/** The application to become a volunteer. Usually, another volunteer has invited the user. */
export function useVolunteerApplication() {
  const { promoteId: inviterId } = usePage().query
  const { content: person, removeSent } = useDraft(() => 'volunteer', createBlankPerson, { unstoredFields: ['phone'] })
  let hasApplied = false
  let hasOpenedPhonePage = false

  /** Loads whether the user is a volunteer already. */
  const volunteerRequest = useRequest(async () => {
    const { status } = requireData(await getVolunteer())
    // If the user has applied while this request was running, `status` may be outdated.
    if (status || hasApplied) return true
    fillInOrBindPhone()
    return false
  })
  onReturn(volunteerRequest.reload)

  /**
   * Fills in the phone number of the user's account. If the account has none, opens the page on which the user binds a
   * phone number to the account.
   */
  function fillInOrBindPhone() {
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
    // The server calls the inviter the senior. 0 means that there is none.
    send: (fields: ReturnType<typeof toPersonFields>, signal) =>
      addOrUpdateVlVolunteerInfo({ ...fields, seniorId: inviterId || 0 }, { signal }),
    lostResponseCheck: { wasReceived: async () => Boolean(requireData(await getVolunteer()).status) },
    onSuccess() {
      toast('申请成功')
      removeSent(person.value)
      hasApplied = true
      volunteerRequest.data.value = true
    },
  })

  function apply() {
    if (!requirePhone()) return
    const error = getPersonError(person.value, 'volunteer')
    if (error) toast(error)
    else void submitApplication(toPersonFields(person.value))
  }

  return { person, volunteerRequest, apply }
}
