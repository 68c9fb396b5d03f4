import { computed, ref } from 'vue'
import type { TrainingExamItem } from '@/apis/records/training'
import type { OrganizerFields } from '@/components/form/organizerFields/useOrganizerFields'
import { pickPhotoToReport } from '@/components/form/organizerFields/usePhotoFields'
import { useMailingAddress } from '@/components/form/mailing/useMailingAddress'

export type ExamForm = ReturnType<typeof useExamForm>

const NO_EXAM_ERROR = '考试项目不能为空'

/**
 * The part of the sign-up form that only exam tickets have: the exams, the user's employer, photos, and the address to which
 * the certificate is posted.
 */
export function useExamForm(getExams: () => TrainingExamItem[] | undefined, organizerFields: OrganizerFields) {
  const exams = computed(() => getExams() ?? [])
  const selectedIds = ref<number[]>([])
  const selectedExams = computed(() => exams.value.filter(({ id }) => selectedIds.value.includes(id)))
  /** The user's employer. */
  const workUnit = ref('')
  const mailingAddress = useMailingAddress()

  function toggleExam(id: number) {
    const otherIds = selectedIds.value.filter((selectedId) => selectedId !== id)
    const wasSelected = selectedIds.value.includes(id)
    selectedIds.value = wasSelected ? otherIds : [...otherIds, id]
  }

  const areErrorsVisible = ref(false)
  const selectionError = computed(() =>
    areErrorsVisible.value && !selectedIds.value.length ? `*${NO_EXAM_ERROR}` : '',
  )

  /**
   * Shows errors at the missing entries, and returns the first error in the order of the page. The mailing address is only checked
   * once everything above it is complete.
   */
  function showErrors(): string | undefined {
    areErrorsVisible.value = true
    const missingField = organizerFields.derived.findMissing()
    const missingPhoto = pickPhotoToReport(organizerFields.photos.validate())
    if (!selectedIds.value.length) return NO_EXAM_ERROR
    if (missingField) return `${missingField.title}不能为空`
    const mailingError = mailingAddress.validate()
    if (mailingError) return mailingError
    return missingPhoto ? `${missingPhoto.title}不能为空` : undefined
  }

  /** Uploads the photos, and returns what the order contains besides the personal details. */
  const uploadAndSerialize = async (signal: AbortSignal) => ({
    clientConfigs: await organizerFields.uploadAndSerialize(signal),
    ...mailingAddress.toRequestFields(),
    workUnit: workUnit.value,
    ticketItemIds: selectedIds.value.join(','),
  })

  return {
    tiles: computed(() => exams.value.map(toTile)),
    selectedIds,
    selectedExams,
    selectionError,
    workUnit,
    mailingAddress,
    toggleExam,
    hasInput: () => Boolean(workUnit.value) || mailingAddress.hasInput() || organizerFields.photos.hasPhotos(),
    showErrors,
    uploadAndSerialize,
  }
}

/** For `TileChoice`. */
const toTile = ({ id, itemName: name, isPurchased, surplusCount = 0 }: TrainingExamItem) => ({
  id,
  name,
  unavailableReason: getUnavailableReason(Boolean(isPurchased), surplusCount),
})

function getUnavailableReason(isPurchased: boolean, surplusCount: number): string | undefined {
  if (isPurchased) return '已购买'
  return surplusCount > 0 ? undefined : '已售罄'
}
