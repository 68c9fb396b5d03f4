import { computed, watch } from 'vue'
import { getRegistrationForm } from '@/apis/certificate'
import { useOrganizerFields } from '@/components/form/organizerFields/useOrganizerFields'
import { useMailingAddress } from '@/components/form/mailing/useMailingAddress'
import { UNSAVED_PERSONAL_DATA, UNSAVED_PERSONAL_DATA_AND_PHOTOS } from '@/components/form/person/unsavedWarnings'
import { BUYER_FIELDS, usePerson } from '@/components/form/person/usePerson'
import { useLeaveGuard, useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import { isOnlineExam } from './examStatus'
import { EMPLOYER, serializeExtraFields } from './extraFields'
import { useExamItems } from './useExamItems'
import { useExtraFields } from './useExtraFields'

export type RegistrationForm = ReturnType<typeof useRegistrationForm>

/** The form in which a user registers for an exam. */
export function useRegistrationForm(certExamId: string) {
  const request = useRequest(() => getRegistrationForm({ certExamId }))
  const isOnline = computed(() => isOnlineExam(request.data.value ?? {}))

  const items = useExamItems(() => request.data.value)
  const person = usePerson(BUYER_FIELDS)
  /** The photos, sex and birth date, as far as the organizers of this exam ask for them. */
  const organizerFields = useOrganizerFields(
    () => request.data.value?.clientConfigVoList,
    () => person,
  )
  /** Only the online exam asks for all of these fields. Other exams only ask for the employer. */
  const extraFields = useExtraFields(certExamId)
  const mailing = useMailingAddress()

  watch(request.data, (exam = {}) => {
    // The user can't edit what the server knows, so this replaces no input.
    person.prefill({ phone: exam.phoneNumber, name: exam.realName, identity: exam.idNumber })
  })
  useLeaveGuard({
    // The extra fields are kept as a draft, so they can't get lost.
    getLossWarning() {
      if (organizerFields.photos.hasPhotos()) return UNSAVED_PERSONAL_DATA_AND_PHOTOS
      const hasInput = person.hasInput() || mailing.hasInput()
      return hasInput ? UNSAVED_PERSONAL_DATA : undefined
    },
  })

  /** Returns whether the form is complete. If it isn't, the user sees what is wrong. */
  function validate(): boolean {
    if (!items.chosenItems.value.length) {
      toast('请选择考试项目')
      return false
    }
    if (!person.validate()) return false // This has shown an error at each invalid field.

    // Every part is validated, even after an error, so that each invalid field shows its own.
    const missingDerivedField = organizerFields.derived.findMissing()
    const extraFieldError = isOnline.value ? extraFields.validate() : undefined
    const mailingError = mailing.validate()
    const [missingPhoto] = organizerFields.photos.validate()
    // In the order of the form.
    const firstError =
      getMissingFieldError(missingDerivedField) ?? extraFieldError ?? mailingError ?? getMissingFieldError(missingPhoto)
    if (firstError) toast(firstError)
    return !firstError
  }

  /** Uploads the photos, and returns the fields that the server expects. */
  const uploadAndSerialize = async (signal: AbortSignal) => ({
    name: person.fields.name.value,
    idNumber: person.fields.identity.value,
    ...mailing.toRequestFields(),
    workUnit: extraFields.values.value[EMPLOYER.key],
    extendFieldList: isOnline.value ? serializeExtraFields(extraFields.values.value) : undefined,
    clientSetting: await organizerFields.uploadAndSerialize(signal),
    payPrice: items.prices.value.total / 100, // In yuan.
    certExamId,
    itemIds: items.chosenItems.value.map(({ itemId }) => itemId).join(','),
  })

  return { request, isOnline, items, person, organizerFields, extraFields, mailing, validate, uploadAndSerialize }
}

const getMissingFieldError = (missingField: { title: string } | undefined) =>
  missingField ? `${missingField.title}不能为空` : undefined
