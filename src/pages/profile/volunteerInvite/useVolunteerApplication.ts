import { saveVolunteer, getVolunteer } from '@/apis/archives'
import { requireData } from '@/apis/http'
import { createBlankPerson, getPersonError, toPersonFields } from '@/features/archives/person'
import { useDraft, useHasUserLeft, useSubmission, useRequest } from '@/composables'
import { onReturn, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { startPhoneBinding } from '@/services/bindPhone'
import { requirePhone } from '@/store/gate'
import { lacksPhoneNumber, session } from '@/store/session'

/** The application to become a volunteer. Usually, another volunteer has invited the user. */
export function useVolunteerApplication() {
  const hasUserLeft = useHasUserLeft()
  const { promoteId: inviterId } = usePage().query
  const { content: person, clear: clearDraft } = useDraft(() => 'volunteer', createBlankPerson, {
    unstoredFields: ['phone'], // It always comes from the account.
  })
  let hasApplied = false
  let hasOpenedPhonePage = false

  /** Resolves with whether the user is already a volunteer. If not, the page shows the form. */
  const volunteerRequest = useRequest(async () => {
    const { status } = requireData(await getVolunteer())
    // The user may have applied while this request was running. The server accepts every application immediately.
    if (status || hasApplied) return true
    fillInOrRequestPhone() // Also runs after every return, because the user may come back with a phone number.
    return false
  })
  onReturn(volunteerRequest.reload)

  /**
   * Fills in the phone number of the user's account, which can't be edited in the form. If the account has none, opens
   * the page on which users add one.
   */
  function fillInOrRequestPhone() {
    if (lacksPhoneNumber()) openPhonePageOnce()
    else person.value.phone = session.userinfo.telephone ?? ''
  }

  /**
   * Opens the page on which users add a phone number to their account. It opens only once, so that users can come back
   * without a number. They are then asked again when they apply.
   */
  function openPhonePageOnce() {
    if (hasOpenedPhonePage) return
    hasOpenedPhonePage = true
    if (!hasUserLeft()) void startPhoneBinding() // The user may have left during the request.
  }

  const submitApplication = useSubmission({
    verb: '申请',
    isSafeToResend: true,
    // `seniorId` is the id of the inviter, or 0 if there is none.
    send: (fields: ReturnType<typeof toPersonFields>, signal) =>
      saveVolunteer({ ...fields, seniorId: inviterId || 0 }, { signal }),
    // Sending the application twice does no harm. But if the first one has arrived, the user should see that.
    lostResponseCheck: { wasReceived: async () => Boolean(requireData(await getVolunteer()).status) },
    onSuccess() {
      toast('申请成功')
      clearDraft()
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
