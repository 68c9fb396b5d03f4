import { computed, watch } from 'vue'
import { examRegistrationPreCheck } from '@/apis/certificate'
import { useOrganizerFields } from '@/components/form/organizerFields/useOrganizerFields'
import { useMailingAddress } from '@/components/form/mailing/useMailingAddress'
import { UNSAVED_PERSONAL_DATA, UNSAVED_PERSONAL_DATA_AND_PHOTOS } from '@/components/form/person/unsavedWarnings'
import { BUYER_FIELDS, usePerson } from '@/components/form/person/usePerson'
import { useLeaveGuard, useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import { isOnlineExam } from './examStatus'
import { serializeExtraFields, WORK_UNIT } from './extraFields'
import { useExamItems } from './useExamItems'
import { useExtraFields } from './useExtraFields'

export type RegistrationForm = ReturnType<typeof useRegistrationForm>

/** The form in which a user registers for an exam. */
export function useRegistrationForm(certExamId: string) {
  const request = useRequest(() => examRegistrationPreCheck({ certExamId }))
  const isOnline = computed(() => isOnlineExam(request.data.value ?? {}))

  const items = useExamItems(() => request.data.value)
  const person = usePerson(BUYER_FIELDS)
  const organizerFields = useOrganizerFields(
    () => request.data.value?.clientConfigVoList,
    () => person,
  )
  const extraFields = useExtraFields(certExamId)
  const mailing = useMailingAddress()

  watch(request.data, (exam = {}) => {
    person.prefill({ phone: exam.phoneNumber, name: exam.realName, identity: exam.idNumber })
  })
  useLeaveGuard({
    getLossWarning() {
      if (organizerFields.photos.hasPhotos()) return UNSAVED_PERSONAL_DATA_AND_PHOTOS
      const hasInput = person.hasInput() || mailing.hasInput()
      return hasInput && UNSAVED_PERSONAL_DATA
    },
  })

  /** Shows an error at each empty field below the personal details, and returns the first error. */
  function showErrors(): string | undefined {
    const derivedField = organizerFields.derived.findMissing()
    const extraFieldError = isOnline.value ? extraFields.showErrors() : undefined
    const mailingError = mailing.validate()
    const [photoField] = organizerFields.photos.validate()
    if (derivedField) return `${derivedField.title}不能为空`
    if (extraFieldError) return extraFieldError
    if (mailingError) return mailingError
    return photoField && `${photoField.title}不能为空`
  }

  /** Returns whether the form is complete. If it isn't, the user sees what is wrong. */
  function validate(): boolean {
    if (!items.chosenItems.value.length) {
      toast('请选择考试项目')
      return false
    }
    if (!person.validate()) return false
    const error = showErrors()
    if (error) toast(error)
    return !error
  }

  /** Uploads the photos, and returns the fields that the server expects. */
  const uploadAndSerialize = async (signal: AbortSignal) => ({
    name: person.fields.name.value,
    idNumber: person.fields.identity.value,
    ...mailing.toRequestFields(),
    workUnit: extraFields.values.value[WORK_UNIT.key],
    extendFieldList: isOnline.value ? serializeExtraFields(extraFields.values.value) : undefined,
    clientSetting: await organizerFields.uploadAndSerialize(signal),
    payPrice: items.totals.value.total / 100,
    certExamId,
    itemIds: items.chosenItems.value.map(({ itemId }) => itemId).join(','),
  })

  return { request, isOnline, items, person, organizerFields, extraFields, mailing, validate, uploadAndSerialize }
}
