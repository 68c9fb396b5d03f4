/** Creates what students have submitted for the content items that they have completed in the seed data. */

import type { Database } from '../../core/database'
import { getUsers } from '../../core/users'
import type { Student } from '../practice/activities'
import { submitHomework } from './homework'
import { REFRAME_SCENES } from './resources'
import { seedReactions } from './seedReactions'
import { createHomeworkText, createProfileFields, createReframeText } from './seedTexts'
import { completeItem, type Homework, type StudentItem, type StudyRecords } from './study'
import { isMeeting, isReframeForm } from './syllabus'

export interface SeedContext {
  db: Database
  study: StudyRecords
  /** The students of one class, and their coach. */
  members: Student[]
}

interface SeedSubmission {
  /** Selects the texts and numbers, and the reactions of others. */
  variant: number
  submittedAt: number
}

/** Completes the content item, and adds what the student has submitted for it. */
export function seedCompletedItem(context: SeedContext, studentItem: StudentItem, submission: SeedSubmission) {
  const { study } = context
  const { contentItem } = studentItem
  const { variant, submittedAt } = submission
  // Nobody checks who has attended a meeting, so meetings are never completed.
  if (!isMeeting(contentItem)) completeItem(study, studentItem, submittedAt)

  if (contentItem.hasHomework) {
    const homework = seedHomework(context, studentItem, submission, createHomeworkText(variant))
    seedReactions(context, homework, variant)
  }
  if (isReframeForm(contentItem)) seedHomework(context, studentItem, submission, createReframeText(variant))
  if (contentItem.resourceType === 'REFRAME_SCENE') seedReframeAnswer(study, studentItem, submission)
  if (contentItem.type === 'INTAKE_QUESTIONNAIRE') seedProfile(study, studentItem, submission)
  if (contentItem.type === 'SURVEY') seedQuestionnaireAnswer(study, studentItem, submission)
  if (contentItem.type === 'FINAL_EXAM') seedExamAttempt(study, studentItem, submission)
}

/** Submits homework that the feeds of the learning circle don't show. */
function seedHomework(
  { db, study }: SeedContext,
  studentItem: StudentItem,
  { variant, submittedAt }: SeedSubmission,
  text: string,
): Homework {
  const homework = submitHomework(db, study, studentItem, {
    content: text,
    writtenAt: submittedAt,
    isUnlisted: true,
    anonymousLikeCount: variant % 9,
  })
  // The page of a lesson lists the posts that are linked to it. Only those of students with an account should be there.
  const hasAccount = getUsers(db).some(({ userId }) => userId === studentItem.student.userId)
  if (!hasAccount) homework.post.topic = undefined
  return homework
}

function seedReframeAnswer(
  study: StudyRecords,
  { student, contentItem }: StudentItem,
  { variant, submittedAt }: SeedSubmission,
) {
  const { possibilityReference, expressionReference } = REFRAME_SCENES[contentItem.resourceId]
  study.reframeAnswers.push({
    id: study.createId(),
    student,
    contentItem,
    submittedAt,
    otherPossibilities: possibilityReference,
    newExpression: expressionReference,
    isSharedWithClass: variant % 3 === 0,
  })
}

function seedProfile(study: StudyRecords, { student }: StudentItem, { variant, submittedAt }: SeedSubmission) {
  const fields = createProfileFields(student.name, variant)
  study.profilesByStudentId.set(student.id, { fields, submittedAt })
}

function seedQuestionnaireAnswer(
  study: StudyRecords,
  { student, contentItem }: StudentItem,
  { variant, submittedAt }: SeedSubmission,
) {
  // One choice, several choices, a score from 6 to 10, and a text that was left empty.
  const answers = [String(variant % 3), ['0', '3'], 6 + (variant % 5), '']
  study.questionnaireAnswers.push({ id: study.createId(), student, contentItem, submittedAt, answers })
}

/** Adds a student's final exam. Everybody has passed, with 16 to 20 correct answers. */
function seedExamAttempt(
  study: StudyRecords,
  { student, contentItem }: StudentItem,
  { variant, submittedAt }: SeedSubmission,
) {
  const questionCount = 20
  const correctCount = 16 + (variant % 5)
  study.examAttempts.push({
    id: study.createId(),
    student,
    contentItem,
    submittedAt,
    // The server recognizes repeated requests by this id. There was no request for this attempt.
    submissionId: '',
    questionCount,
    correctCount,
    score: (100 * correctCount) / questionCount,
  })
}
