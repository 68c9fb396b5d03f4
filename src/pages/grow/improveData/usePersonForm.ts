import { watch } from 'vue'
import { getSelfCheckUserInfo } from '@/apis/selfCheck'
import { toBirthday } from '@/components/form/person/birthday'
import type { CheckTarget } from '@/features/selfCheck/questionnaire/drafts'
import { usePersonalData } from '@/features/selfCheck/questionnaire/usePersonalData'
import { useRequest } from '@/composables'

/**
 * The form for the personal data in a health self-check. The data of the person's previous check fill in the fields
 * that the user has left empty.
 */
export function usePersonForm(target: CheckTarget, sex: string | undefined) {
  const { content: person, mergeServerDraft, markSaved } = usePersonalData(target)
  const previousCheckRequest = useRequest(() => getSelfCheckUserInfo({ sex, friendId: target.friendId || undefined }))

  watch(previousCheckRequest.data, (previousCheck) => {
    const entered = person.value
    const completed = {
      name: entered.name || previousCheck?.name || '',
      birthday: entered.birthday || toBirthday(previousCheck?.birthday),
      height: entered.height || previousCheck?.height,
      weight: entered.weight || previousCheck?.weight,
    }
    const hasInput = Object.values(entered).some(Boolean)
    // If the user has entered something, `mergeServerDraft` would only offer the completed form as a second draft.
    if (hasInput) person.value = completed
    else mergeServerDraft(completed)
  })

  return { person, previousCheckRequest, markSaved }
}
