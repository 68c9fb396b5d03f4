import { defineEndpoints, type Call } from '../core/endpoints'
import { REFRAME_SCENES } from '../database/programme/resources'
import { completeContent, findSubmission } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { requireOpenContent, throwCode } from './access'
import { parseJsonField } from './jsonFields'

/**
 * Reframing scenes: the student reads about a conflict in a family, and writes down another explanation and better
 * words. Students can change their answers later.
 */

const requireScene = (call: Call) =>
  requireOpenContent(call, call.fields.contentId, ({ resourceType }) => resourceType === 'REFRAME_SCENE')

const requireText = (value: unknown): string =>
  (typeof value === 'string' && value.trim()) || throwCode('ZV_REQUEST_INVALID')

export default defineEndpoints({
  getZarvicTraining: (call) => {
    const { student, content } = requireScene(call)
    const submission = findSubmission(getStudyRecords(call.db).reframeAnswers, { student, content })
    const answers = submission && {
      otherPossibilities: submission.otherPossibilities,
      newExpression: submission.newExpression,
    }
    return {
      ...REFRAME_SCENES[content.resourceId],
      contentId: content.id,
      answersJson: answers && JSON.stringify(answers),
    }
  },

  submitZarvicTraining: (call) => {
    const { student, content } = requireScene(call)
    // `Object` turns `null` into an object without answers, which is rejected below.
    const sentAnswers = Object(parseJsonField(call.fields.answersJson))
    const submittedAt = call.db.now()
    const answers = {
      otherPossibilities: requireText(sentAnswers.otherPossibilities),
      newExpression: requireText(sentAnswers.newExpression),
      submittedAt,
    }

    const study = getStudyRecords(call.db)
    const earlierSubmission = findSubmission(study.reframeAnswers, { student, content })
    if (earlierSubmission) {
      Object.assign(earlierSubmission, answers)
    } else {
      study.reframeAnswers.push({ id: study.createId(), student, content, isSharedWithClass: false, ...answers })
    }
    completeContent(study, { student, content }, submittedAt)
  },
})
