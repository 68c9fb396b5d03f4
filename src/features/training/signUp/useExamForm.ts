import { computed, ref } from 'vue'
import type { SignUpOption } from '@/apis/records/trainingOrders'
import type { OrganizerFields } from '@/components/form/organizerFields/useOrganizerFields'
import { getFieldToReport } from '@/components/form/organizerFields/usePhotoFields'
import { useMailingAddress } from '@/components/form/mailing/useMailingAddress'
import { toList } from '@/utils/lists'

export type ExamForm = ReturnType<typeof useExamForm>

const NO_EXAM_ERROR = '考试项目不能为空'

/**
 * The part of the sign-up form that only exam tickets have: the exams, the user's employer, photos, and the address to
 * which the certificate is posted. `organizerFields` are the photos and personal details that the organizers require.
 */
export function useExamForm(getExams: () => SignUpOption[] | undefined, organizerFields: OrganizerFields) {
  const exams = computed(() => toList(getExams()))
  const selectedIds = ref<number[]>([])
  /** The selected exams, without those that are no longer offered since the form was loaded again. */
  const selectedExams = computed(() => exams.value.filter(({ id }) => selectedIds.value.includes(id)))
  const employer = ref('')
  const mailingAddress = useMailingAddress()

  function toggleExam(id: number) {
    const ids = selectedIds.value
    selectedIds.value = ids.includes(id) ? ids.filter((selectedId) => selectedId !== id) : [...ids, id]
  }

  const isSelectionErrorVisible = ref(false)
  const selectionError = computed(() =>
    isSelectionErrorVisible.value && !selectedExams.value.length ? `*${NO_EXAM_ERROR}` : '',
  )

  /**
   * Shows errors at the missing entries, and returns the first error in the order of the page. The mailing address is
   * only checked once everything above it is complete.
   */
  function validate(): string | undefined {
    isSelectionErrorVisible.value = true
    // Marks the missing photos, even if something above them is reported first.
    const emptyPhotoFields = organizerFields.photos.validate()

    if (!selectedExams.value.length) return NO_EXAM_ERROR
    const missingField = organizerFields.derived.findMissing()
    if (missingField) return `${missingField.title}不能为空`
    const mailingError = mailingAddress.validate()
    if (mailingError) return mailingError
    const emptyPhotoField = getFieldToReport(emptyPhotoFields)
    return emptyPhotoField ? `${emptyPhotoField.title}不能为空` : undefined
  }

  /** Uploads the photos, and returns the fields that only orders for exams contain. */
  const uploadAndSerialize = async (signal: AbortSignal) => ({
    clientConfigs: await organizerFields.uploadAndSerialize(signal),
    ...mailingAddress.toRequestFields(),
    workUnit: employer.value,
  })

  return {
    examTiles: computed(() => exams.value.map(toTile)),
    selectedIds,
    selectedExams,
    /** The ids of the exams, joined by commas. The server expects them in this form. */
    getItemIds: () => selectedExams.value.map(({ id }) => id).join(','),
    selectionError,
    employer,
    mailingAddress,
    toggleExam,
    hasInput: () => Boolean(employer.value) || mailingAddress.hasInput() || organizerFields.photos.hasPhotos(),
    validate,
    uploadAndSerialize,
  }
}

/** Returns what `TileChoice` needs to show an exam. */
const toTile = (exam: SignUpOption) => ({
  id: exam.id,
  name: exam.itemName,
  unavailableReason: getUnavailableReason(exam),
})

function getUnavailableReason({ isPurchased, surplusCount: ticketsLeft = 0 }: SignUpOption): string | undefined {
  if (isPurchased) return '已购买'
  return ticketsLeft > 0 ? undefined : '已售罄'
}
