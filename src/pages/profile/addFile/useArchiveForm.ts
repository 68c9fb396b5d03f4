import { computed, ref } from 'vue'
import { archivesAddOrUpdate, fillInArchives } from '@/apis/activity'
import { requireData, type Fields } from '@/apis/http'
import { CONSULTEE_EXISTS, ENTRY_STATE, type ArchiveAnswer, type ArchiveQuestionnaire } from '@/apis/records/archives'
import { usePictures, useVideo, type Media } from '@/components/form/media/useMedia'
import {
  getPersonError,
  isBlankPerson,
  removeBlankFields,
  toPerson,
  toPersonFields,
  toSex,
} from '@/features/archives/person'
import { useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import { addFiles, asksForFiles, getSavedAnswer, isAnswered } from './answers'

export type ArchiveForm = ReturnType<typeof useArchiveForm>

const ALBUM_DENIED_MESSAGE = '用于上传、保存图片或视频'

/**
 * The form for a new archive entry: the consultee's personal data and the answers to a questionnaire. With `userId`, the
 * entry is about a consultee whom the server knows, and the form has no personal data.
 */
export function useArchiveForm(userId?: string) {
  const person = ref(toPerson({}))
  const answers = ref<ArchiveAnswer[]>([])
  const pictures = usePictures({ albumDeniedMessage: ALBUM_DENIED_MESSAGE })
  const video = useVideo({ albumDeniedMessage: ALBUM_DENIED_MESSAGE })
  /** The ids of the required questions that had no answer at the last validation. */
  const unansweredIds = ref<number[]>([])

  /** Everything in the form except the files, which aren't part of a draft. */
  const content = computed(() => JSON.stringify([person.value, answers.value]))
  /** The content that the server has stored. */
  const savedContent = ref(content.value)
  const hasChanges = () => content.value !== savedContent.value
  /** The form contains a draft that the user has saved on an earlier visit. */
  const hasOldDraft = ref(false)

  const questionnaire = useRequest(async () => {
    const response = requireData(await fillInArchives({ id: userId }))
    const questions = requireData(response.archivesVOList)
    person.value = getConsultee(response)
    answers.value = questions.map(getSavedAnswer)
    savedContent.value = content.value
    const hasPerson = !userId && !isBlankPerson(person.value)
    hasOldDraft.value = hasPerson || getDraftAnswers().some(isAnswered)
    return { ...response, questions }
  })

  const getConsulteeId = () => questionnaire.data.value?.consultInfo?.consultId || userId
  /** The answers that are part of a draft. */
  const getDraftAnswers = () => answers.value.filter((answer) => !asksForFiles(answer))
  const hasFiles = () => pictures.items.value.length + video.items.value.length > 0
  const getFilePaths = () => [...getPaths(pictures), ...getPaths(video)]

  /** Returns whether the entry can be submitted. If not, the user is told what is missing. */
  function validate(): boolean {
    const personError = userId ? undefined : getPersonError(person.value, 'consultee')
    const error = personError ?? pictures.notReadyMessage.value ?? video.notReadyMessage.value
    if (error) {
      toast(error)
      return false
    }
    const allAnswers = addFiles(answers.value, getPaths(pictures), getPaths(video))
    const { questions } = questionnaire.data.value!
    const unanswered = questions.filter(({ isFillIn }, i) => isFillIn && !isAnswered(allAnswers[i]))
    unansweredIds.value = unanswered.map(({ id }) => id)
    return unanswered.length === 0
  }

  /** Uploads the files, and returns all answers with the URLs of the files. */
  async function uploadFiles(signal: AbortSignal): Promise<ArchiveAnswer[]> {
    const pictureUrls = await pictures.upload(signal)
    const videoUrls = await video.upload(signal)
    return addFiles(answers.value, pictureUrls, videoUrls)
  }

  /** Saves the entry as a draft or submits it, depending on the field `enable`. */
  function save(answersToSave: ArchiveAnswer[], entryFields: Fields, signal?: AbortSignal) {
    const { archivesId, archivesContentId } = questionnaire.data.value!
    const id = entryFields.id ?? getConsulteeId()
    const personFields = { phone: person.value.phone, ...toPersonFields(person.value) }
    const fields = {
      fillInOptionList: JSON.stringify(answersToSave),
      archivesId,
      archivesContentId: archivesContentId || undefined,
      ...(!userId && (id ? removeBlankFields(personFields) : personFields)),
      ...entryFields,
      id,
    }
    return archivesAddOrUpdate(fields, { signal })
  }

  async function saveDraft() {
    const newContent = content.value
    const draftAnswers = getDraftAnswers()
    const response = await save(draftAnswers, { enable: ENTRY_STATE.DRAFT })
    // The phone number belongs to a known consultee. Then the server saves the draft only together with the consultee's id.
    if (response?.state === CONSULTEE_EXISTS) {
      await save(draftAnswers, { enable: ENTRY_STATE.DRAFT, id: response.id })
    }
    savedContent.value = newContent
  }

  /** Empties the form, and saves that as the draft. If this fails, the form stays as it was. */
  async function clearDraft() {
    const previousPerson = person.value
    const previousAnswers = answers.value
    const previousQuestionnaire = questionnaire.data.value
    if (!userId) {
      person.value = toPerson({})
      // It contains the id of the consultee in the draft. The next one that the user enters is another person.
      questionnaire.data.value = { ...questionnaire.data.value!, consultInfo: undefined }
    }
    answers.value = answers.value.map((answer) => (asksForFiles(answer) ? answer : { ...answer, content: '' }))
    try {
      await saveDraft()
      hasOldDraft.value = false
    } catch (error) {
      person.value = previousPerson
      answers.value = previousAnswers
      questionnaire.data.value = previousQuestionnaire
      throw error
    }
  }

  return {
    questionnaire,
    person,
    answers,
    pictures,
    video,
    unansweredIds,
    content,
    hasChanges,
    hasOldDraft,
    hasFiles,
    getFilePaths,
    getConsulteeId,
    validate,
    uploadFiles,
    save,
    saveDraft,
    clearDraft,
  }
}

const getPaths = ({ files }: Media) => files.value.map(({ path }) => path)

function getConsultee({ consultInfo = {} }: ArchiveQuestionnaire) {
  const sex = consultInfo.sex ? toSex(consultInfo.sex) : undefined
  return toPerson({ ...consultInfo, name: consultInfo.consultName }, consultInfo.consultPhone, sex)
}
