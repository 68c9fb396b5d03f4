import { computed, ref } from 'vue'
import { saveArchiveEntry, fillInArchives } from '@/apis/archives'
import { requireData, type Fields } from '@/apis/http'
import type { ArchiveAnswer, ArchiveQuestionnaire, ENTRY_STATE } from '@/apis/records/archives'
import { createBlankPerson, removeBlankFields, toPerson, toPersonFields, toSex } from '@/features/archives/person'
import { useRequest } from '@/composables'
import type { CodeOf } from '@/utils/codes'
import { toList } from '@/utils/lists'
import { getSavedAnswer } from './answers'
import { useAttachments } from './useAttachments'

export type ArchiveForm = ReturnType<typeof useArchiveForm>

/**
 * The form for a new archive entry: the consultee's personal data and the answers to a questionnaire. A consultee is a
 * person whom the user advises. If the page was opened for a certain consultee, `pageConsulteeId` is set, and the form
 * has no fields for personal data.
 */
export function useArchiveForm(pageConsulteeId?: string) {
  const person = ref(createBlankPerson())
  const answers = ref<ArchiveAnswer[]>([])
  /** Set if the draft contains personal data, and the server knows a consultee with this phone number. */
  const draftConsulteeId = ref<number>()

  const questionnaire = useRequest(async () => {
    const response = requireData(await fillInArchives({ id: pageConsulteeId }))
    const questions = toList(requireData(response.archivesVOList))
    person.value = getSavedPerson(response)
    draftConsulteeId.value = response.consultInfo?.consultId
    answers.value = questions.map(getSavedAnswer)
    return { ...response, questions }
  })

  return {
    hasPersonFields: !pageConsulteeId,
    questionnaire,
    person,
    answers,
    attachments: useAttachments(),
    /** Everything that the user has entered except the files. It is a string, so that two versions can be compared. */
    serializedInput: computed(() => JSON.stringify([person.value, answers.value])),
    draftConsulteeId,
    /** Returns the id of the consultee, or `undefined` for a new one. */
    getConsulteeId: () => draftConsulteeId.value || pageConsulteeId,
  }
}

/** Returns the personal data in the saved draft. Some of the fields have other names than in `PersonRecord`. */
function getSavedPerson({ consultInfo = {} }: ArchiveQuestionnaire) {
  const { consultName, consultPhone, sex } = consultInfo
  const record = { ...consultInfo, name: consultName }
  return toPerson(record, { phone: consultPhone, sex: sex ? toSex(sex) : undefined })
}

interface EntryToSend {
  answers: ArchiveAnswer[]
  /** Whether the server submits the entry or saves it as a draft. */
  state: CodeOf<typeof ENTRY_STATE>
  /** Missing if the entry is about a new consultee. */
  consulteeId?: number | string
}

/**
 * Sends the entry to the server. `answers` replaces the answers in the form: a draft contains no files, and a submitted
 * entry contains the URLs of the uploaded files.
 */
export function sendEntry(form: ArchiveForm, { answers, state, consulteeId }: EntryToSend, signal?: AbortSignal) {
  const { archivesId, archivesContentId } = form.questionnaire.data.value!
  const personFields = form.hasPersonFields ? getPersonFieldsToSend(form, consulteeId) : undefined
  const fields = {
    enable: state,
    id: consulteeId,
    archivesId,
    archivesContentId: archivesContentId || undefined, // The draft that this entry replaces, if there is one.
    fillInOptionList: JSON.stringify(answers),
    ...personFields,
  }
  return saveArchiveEntry(fields, { signal })
}

/** Leaves out blank fields of a known consultee, because they would overwrite what the server has stored. */
function getPersonFieldsToSend({ person }: ArchiveForm, consulteeId: EntryToSend['consulteeId']): Fields {
  const fields = { phone: person.value.phone, ...toPersonFields(person.value) }
  const isKnownConsultee = Boolean(consulteeId)
  return isKnownConsultee ? removeBlankFields(fields) : fields
}
