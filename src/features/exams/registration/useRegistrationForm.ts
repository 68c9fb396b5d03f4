import { computed, ref, watch } from 'vue'
import { examRegistrationPreCheck } from '@/apis/certificate'
import { useClientFields } from '@/components/form/clientFields/useClientFields'
import { useMailingAddress } from '@/components/form/mailing/useMailingAddress'
import { UNSAVED_PERSONAL_DATA, UNSAVED_PERSONAL_DATA_AND_PHOTOS } from '@/components/form/person/unsavedWarnings'
import { BUYER_FIELDS, usePerson } from '@/components/form/person/usePerson'
import { useLeaveGuard, useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import { formatCentsShort } from '@/utils/prices'
import { isOnlineExam } from './examStatus'
import {
  canBuyItem,
  EXTRA_FIELDS,
  getInitialItemIds,
  getTotals,
  serializeExtraFields,
  WORK_UNIT,
  type ExtraField,
} from './formRules'
import { useExtraFieldsDraft } from './useExtraFieldsDraft'

/** The form in which a user registers for an exam. */
export function useRegistrationForm(certExamId: string) {
  const request = useRequest(() => examRegistrationPreCheck({ certExamId }))
  const isOnline = computed(() => isOnlineExam(request.data.value ?? {}))

  const person = usePerson(BUYER_FIELDS)
  const clientFields = useClientFields(
    () => request.data.value?.clientConfigVoList,
    () => person,
  )
  const { value: extraValues } = useExtraFieldsDraft(certExamId)
  const mailing = useMailingAddress()

  const items = computed(() => request.data.value?.itemPriceList ?? [])
  const itemTiles = computed(() =>
    items.value.map((item) => ({
      id: item.itemId,
      name: item.itemName,
      unavailableReason: canBuyItem(item) ? undefined : '已购买',
    })),
  )
  const chosenItemIds = ref<number[]>([])
  const chosenItems = computed(() => items.value.filter(({ itemId }) => chosenItemIds.value.includes(itemId)))
  const total = computed(() => formatCentsShort(getTotals(chosenItems.value).total))
  const originalTotal = computed(() => formatCentsShort(getTotals(chosenItems.value).originalTotal))

  function toggleItem(id: number) {
    const otherIds = chosenItemIds.value.filter((chosenId) => chosenId !== id)
    const isChosen = chosenItemIds.value.includes(id)
    chosenItemIds.value = isChosen ? otherIds : [...otherIds, id]
  }

  watch(request.data, (exam = {}) => {
    person.prefill({ phone: exam.phoneNumber, name: exam.realName, identity: exam.idNumber })
    chosenItemIds.value = getInitialItemIds(exam)
  })

  const areExtraErrorsVisible = ref(false)
  function getExtraFieldError({ field, label }: ExtraField): string {
    const isMissing = areExtraErrorsVisible.value && !extraValues.value[field]
    return isMissing ? `*${label}不能为空` : ''
  }

  /** Marks everything that is missing below the personal details. Returns a message about the first of it. */
  function showMissingFields(): string | undefined {
    areExtraErrorsVisible.value = true
    const derivedField = clientFields.derived.findMissing()
    const extraField = isOnline.value ? EXTRA_FIELDS.find(({ field }) => !extraValues.value[field]) : undefined
    const [photoField] = clientFields.photos.showErrors()
    if (derivedField) return `${derivedField.title}不能为空`
    if (extraField) return `${extraField.label}不能为空`
    const mailingError = mailing.showErrors()
    if (mailingError) return mailingError
    return photoField && `${photoField.title}不能为空`
  }

  /** Returns whether the form is complete. If not, the user has been told what is wrong. */
  function validate(): boolean {
    if (!chosenItems.value.length) {
      toast('请选择考试项目')
      return false
    }
    if (!person.validate()) return false
    const error = showMissingFields()
    if (error) toast(error)
    return !error
  }

  /** Uploads the photos. Resolves with the fields that the server expects. */
  const uploadAndSerialize = async (signal: AbortSignal) => ({
    name: person.fields.name.value,
    idNumber: person.fields.identity.value,
    ...mailing.toRequestFields(),
    workUnit: extraValues.value[WORK_UNIT.field],
    extendFieldList: isOnline.value ? serializeExtraFields(extraValues.value) : undefined,
    clientSetting: await clientFields.uploadAndSerialize(signal),
    payPrice: Number(total.value),
    certExamId,
    itemIds: chosenItems.value.map(({ itemId }) => itemId).join(','),
  })

  useLeaveGuard({
    getLossWarning() {
      if (clientFields.photos.hasPhotos()) return UNSAVED_PERSONAL_DATA_AND_PHOTOS
      const hasInput = person.hasInput() || mailing.hasInput()
      return hasInput && UNSAVED_PERSONAL_DATA
    },
  })

  return {
    request,
    isOnline,
    person,
    clientFields,
    extraValues,
    getExtraFieldError,
    mailing,
    itemTiles,
    chosenItemIds,
    toggleItem,
    total,
    originalTotal,
    validate,
    uploadAndSerialize,
  }
}

export type RegistrationForm = ReturnType<typeof useRegistrationForm>
