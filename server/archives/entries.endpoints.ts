/**
 * The endpoints for reading archive entries. A volunteer writes an entry about each conversation with a consultee. For
 * the form, see `entryForm.endpoints.ts`.
 */

import { ARCHIVE_QUESTION_TYPE, type AnsweredQuestion } from '../../src/apis/records/archives'
import type { Database } from '../core/database'
import { defineEndpoints, throwRejection, type Complete } from '../core/endpoints'
import { DAY, sendAsMilliseconds } from '../core/time'
import { formatDay, getToday } from '../database/plans/days'
import { getArchives } from './archives'
import { getConsulteeById, getEntriesAbout, getRequestedConsultee } from './consultees'
import { getRegionNames } from './person'
import { QUESTIONNAIRE, type Question } from './questionnaire'
import { getRequestedPage } from './requests'

export default defineEndpoints({
  /** The entries about a consultee. */
  getConsultArchivesList(call) {
    const entries = getEntriesAbout(call, getRequestedConsultee(call))
    return getRequestedPage(call, entries).map(({ id, submittedAt }) => ({
      id,
      submitTime: sendAsMilliseconds(submittedAt),
    }))
  },

  /** An entry, with the questions and their answers. */
  getConsultContentInfo(call) {
    const { db, fields, origin } = call
    const entry = getArchives(db).entries.find(({ id }) => id === Number(fields.id)) ?? throwRejection('档案不存在')
    // This also rejects the request if the entry is by another volunteer.
    const consultee = getConsulteeById(call, entry.consulteeId)
    return {
      archivesName: QUESTIONNAIRE.name,
      consultInfo: {
        consultName: consultee.name,
        consultPhone: consultee.phone,
        sex: consultee.sex,
        age: consultee.birthDate === undefined ? undefined : getAge(db, consultee.birthDate),
        cityName: getRegionNames(consultee).join(' '),
      },
      archivesVOList: QUESTIONNAIRE.questions.map((question) =>
        toAnsweredQuestion(question, entry.answers.get(question.id) ?? '', origin),
      ),
    }
  },
})

/** Returns the age in years, as of today in China. `birthDate` is midnight in UTC. */
function getAge(db: Database, birthDate: number): number {
  // Days are formatted as `2001-03-07`.
  const [birthYear, ...birthMonthAndDay] = formatDay(birthDate / DAY).split('-')
  const [currentYear, ...currentMonthAndDay] = formatDay(getToday(db)).split('-')
  const yearsApart = Number(currentYear) - Number(birthYear)
  const isBeforeBirthday = currentMonthAndDay.join('-') < birthMonthAndDay.join('-')
  return isBeforeBirthday ? yearsApart - 1 : yearsApart
}

/**
 * Converts a question and its answer to what the app expects. Depending on the type of the question, the answer is a
 * text in `issuesContent`, or a list in `fillInOptionList`.
 */
function toAnsweredQuestion(
  { type, text, options = [] }: Question,
  answer: string,
  origin: string,
): Complete<AnsweredQuestion> {
  const question = { type, issuesTopic: text, issuesContent: undefined, fillInOptionList: undefined }
  /** For questions with options or files, whose answers are lists with commas. */
  const listItems = answer.split(',').filter(Boolean)
  const getSelectedOptions = () => listItems.map((index) => options[Number(index)])
  // Files that volunteers have uploaded have complete URLs. The files of the seed data only have paths on this server.
  const getFileUrls = () => listItems.map((url) => (url.startsWith('/') ? origin + url : url))
  switch (type) {
    case ARCHIVE_QUESTION_TYPE.SINGLE:
      return { ...question, issuesContent: getSelectedOptions()[0] ?? '' }
    case ARCHIVE_QUESTION_TYPE.MULTIPLE:
      return { ...question, fillInOptionList: getSelectedOptions() }
    case ARCHIVE_QUESTION_TYPE.PICTURES:
      return { ...question, fillInOptionList: getFileUrls() }
    case ARCHIVE_QUESTION_TYPE.VIDEO:
      return { ...question, issuesContent: getFileUrls()[0] ?? '' }
    default:
      return { ...question, issuesContent: answer }
  }
}
