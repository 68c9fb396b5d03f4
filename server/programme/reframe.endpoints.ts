/**
 * The endpoints for reframe scenes, which the API calls training: the student reads about a conflict in a family, and
 * writes down another explanation and better words. Students can change their answers later. The older reframe form
 * isn't handled here, since it is submitted as homework.
 */

import { defineEndpoints, type Call } from '../core/endpoints'
import { REFRAME_SCENES } from '../database/programme/resources'
import { completeItem, findSubmission } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { rejectWithZarvicCode, requireOpenItem } from './access'
import { parseJsonField } from './jsonFields'

export default defineEndpoints({
  /** A scene, with the student's answers. */
  getZarvicTraining: (call) => {
    const { student, contentItem } = requireScene(call)
    const submission = findSubmission(getStudyRecords(call.db).reframeAnswers, { student, contentItem })
    const answers = submission && {
      otherPossibilities: submission.otherPossibilities,
      newExpression: submission.newExpression,
    }
    return {
      // This includes the model answers, which students can view while they write.
      ...REFRAME_SCENES[contentItem.resourceId],
      contentId: contentItem.id,
      answersJson: answers && JSON.stringify(answers),
    }
  },

  /** Stores the student's answers, and completes the content item. */
  submitZarvicTraining: (call) => {
    const { student, contentItem } = requireScene(call)
    const sentAnswers = (parseJsonField(call.fields.answersJson) ?? {}) as Record<string, unknown>
    const submittedAt = call.db.now()
    const newFields = {
      otherPossibilities: requireText(sentAnswers.otherPossibilities),
      newExpression: requireText(sentAnswers.newExpression),
      submittedAt,
    }

    const study = getStudyRecords(call.db)
    const earlierSubmission = findSubmission(study.reframeAnswers, { student, contentItem })
    if (earlierSubmission) {
      Object.assign(earlierSubmission, newFields)
    } else {
      const id = study.createId()
      study.reframeAnswers.push({ id, student, contentItem, isSharedWithClass: false, ...newFields })
    }
    completeItem(study, { student, contentItem }, submittedAt)
  },
})

const requireScene = (call: Call) =>
  requireOpenItem(call, call.fields.contentId, ({ resourceType }) => resourceType === 'REFRAME_SCENE')

/** Returns the text without spaces around it. Rejects the call if there is no text. */
function requireText(value: unknown): string {
  const text = typeof value === 'string' ? value.trim() : ''
  if (!text) return rejectWithZarvicCode('ZV_REQUEST_INVALID')
  return text
}
