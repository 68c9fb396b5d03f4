import { computed, ref } from 'vue'
import type { TrainingExamItem } from '@/apis/records/training'
import type { OrganizerFields } from '@/components/form/organizerFields/useOrganizerFields'
import { pickPhotoToReport } from '@/components/form/organizerFields/usePhotoFields'
import { useMailingAddress } from '@/components/form/mailing/useMailingAddress'

export type ExamForm = ReturnType<typeof useExamForm>

const NO_EXAM_ERROR = '考试项目不能为空'

/**
 * The part of the sign-up form that only exam tickets have: the exams, the user's employer, photos, and the address to
 * which the certificate is posted.
 */
export function useExamForm(getExams: () => TrainingExamItem[] | undefined, organizerFields: OrganizerFields) {
  const exams = computed(() => getExams() ?? [])
  const selectedIds = ref<number[]>([])
  const selectedExams = computed(() => exams.value.filter(({ id }) => selectedIds.value.includes(id)))
  const employer = ref('')
  const mailingAddress = useMailingAddress()

  function toggleExam(id: number) {
    const otherIds = selectedIds.value.filter((selectedId) => selectedId !== id)
    const wasSelected = selectedIds.value.includes(id)
    selectedIds.value = wasSelected ? otherIds : [...otherIds, id]
  }

  const isSelectionErrorVisible = ref(false)
  const selectionError = computed(() =>
    isSelectionErrorVisible.value && !selectedIds.value.length ? `*${NO_EXAM_ERROR}` : '',
  )

  /**
   * Shows errors at the missing entries, and returns the first error in the order of the page. The mailing address is
   * only checked once everything above it is complete.
   */
  function showErrors(): string | undefined {
    isSelectionErrorVisible.value = true
    // Marks the missing photos, even if something above them is reported first.
    const missingPhotos = organizerFields.photos.validate()

    if (!selectedIds.value.length) return NO_EXAM_ERROR
    const missingField = organizerFields.derived.findMissing()
    if (missingField) return `${missingField.title}不能为空`
    const mailingError = mailingAddress.validate()
    if (mailingError) return mailingError
    const missingPhoto = pickPhotoToReport(missingPhotos)
    return missingPhoto ? `${missingPhoto.title}不能为空` : undefined
  }

  /** Uploads the photos, and returns what the order contains besides the personal details. */
  const uploadAndSerialize = async (signal: AbortSignal) => ({
    clientConfigs: await organizerFields.uploadAndSerialize(signal),
    ...mailingAddress.toRequestFields(),
    workUnit: employer.value,
    ticketItemIds: selectedIds.value.join(','),
  })

  return {
    tiles: computed(() => exams.value.map(toTile)),
    selectedIds,
    selectedExams,
    selectionError,
    employer,
    mailingAddress,
    toggleExam,
    hasInput: () => Boolean(employer.value) || mailingAddress.hasInput() || organizerFields.photos.hasPhotos(),
    showErrors,
    uploadAndSerialize,
  }
}

/** Returns what `TileChoice` needs to show an exam. */
const toTile = (exam: TrainingExamItem) => ({
  id: exam.id,
  name: exam.itemName,
  unavailableReason: getUnavailableReason(exam),
})

function getUnavailableReason({ isPurchased, surplusCount: ticketsLeft = 0 }: TrainingExamItem): string | undefined {
  if (isPurchased) return '已购买'
  return ticketsLeft > 0 ? undefined : '已售罄'
}
