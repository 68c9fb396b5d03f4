import { computed, ref } from 'vue'
import { archivesAddOrUpdate, fillInArchives } from '@/apis/activity'
import { requireData, type Fields } from '@/apis/http'
import type { ArchiveAnswer, ArchiveQuestionnaire, ENTRY_STATE } from '@/apis/records/archives'
import {
  createBlankPerson,
  getPersonError,
  removeBlankFields,
  toPerson,
  toPersonFields,
  toSex,
} from '@/features/archives/person'
import { useRequest } from '@/composables'
import { toast } from '@/platform/feedback'
import { getSavedAnswer, isAnswered } from './answers'
import { useAttachments } from './useAttachments'

interface EntryToSend {
  answers: ArchiveAnswer[]
  /** Decides whether the server submits the entry or saves it as a draft. */
  state: (typeof ENTRY_STATE)[keyof typeof ENTRY_STATE]
  /** By default, this is the result of `getConsulteeId`. */
  consulteeId?: number | string
}

export type ArchiveForm = ReturnType<typeof useArchiveForm>

/**
 * The form for a new archive entry: the consultee's personal data and the answers to a questionnaire. If the entry is
 * about a consultee whom the server knows, `knownConsulteeId` is set, and the form has no personal data.
 */
export function useArchiveForm(knownConsulteeId?: string) {
  const person = ref(createBlankPerson())
  const answers = ref<ArchiveAnswer[]>([])
  const attachments = useAttachments()
  /** The ids of the required questions that had no answer when the user last wanted to submit the entry. */
  const unansweredIds = ref<number[]>([])
  /** Set if the draft contains the personal data of a consultee whom the server knows. */
  const draftConsulteeId = ref<number>()

  const questionnaire = useRequest(async () => {
    const response = requireData(await fillInArchives({ id: knownConsulteeId }))
    const questions = requireData(response.archivesVOList)
    person.value = toConsultee(response)
    draftConsulteeId.value = response.consultInfo?.consultId
    answers.value = questions.map(getSavedAnswer)
    return { ...response, questions }
  })

  const getConsulteeId = () => draftConsulteeId.value || knownConsulteeId

  /** Returns whether the entry can be submitted. If it can't, the user sees what is missing. */
  function validate(): boolean {
    const personError = knownConsulteeId ? undefined : getPersonError(person.value, 'consultee')
    const error = personError ?? attachments.getNotReadyMessage()
    if (error) {
      toast(error)
      return false
    }
    const { questions } = questionnaire.data.value!
    const completeAnswers = attachments.addLocalFiles(answers.value)
    const unanswered = questions.filter(({ isFillIn }, index) => isFillIn && !isAnswered(completeAnswers[index]))
    unansweredIds.value = unanswered.map(({ id }) => id)
    return unanswered.length === 0
  }

  function sendEntry(
    { answers: answersToSend, state, consulteeId = getConsulteeId() }: EntryToSend,
    signal?: AbortSignal,
  ) {
    const { archivesId, archivesContentId } = questionnaire.data.value!
    const fields = {
      enable: state,
      id: consulteeId,
      archivesId,
      archivesContentId: archivesContentId || undefined,
      fillInOptionList: JSON.stringify(answersToSend),
      ...(knownConsulteeId ? undefined : getPersonFields(consulteeId)),
    }
    return archivesAddOrUpdate(fields, { signal })
  }

  function getPersonFields(consulteeId: EntryToSend['consulteeId']): Fields {
    const fields = { phone: person.value.phone, ...toPersonFields(person.value) }
    return consulteeId ? removeBlankFields(fields) : fields
  }

  return {
    isForNewConsultee: !knownConsulteeId,
    questionnaire,
    person,
    answers,
    attachments,
    unansweredIds,
    /** Everything that the user has entered except the files, as a string. It changes with every input. */
    content: computed(() => JSON.stringify([person.value, answers.value])),
    draftConsulteeId,
    getConsulteeId,
    validate,
    sendEntry,
  }
}

function toConsultee({ consultInfo = {} }: ArchiveQuestionnaire) {
  const { consultName, consultPhone, sex } = consultInfo
  const record = { ...consultInfo, name: consultName }
  return toPerson(record, { phone: consultPhone, sex: sex ? toSex(sex) : undefined })
}
