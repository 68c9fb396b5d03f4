/**
 * Converts the steps of chat lessons to the records that the app receives. Each step is a message. What a message links
 * to, such as a course, is called its "relevance" in the records.
 */

import {
  LINKED_CONTENT_TYPE,
  STEP_TYPE,
  type InteractStep,
  type LinkedContent,
  type LinkedItem,
} from '../../src/apis/records/chatLessons'
import type { Complete } from '../core/endpoints'
import { findLesson } from '../database/lessons/lessons'
import type { ChatLesson, Link } from './lessons'

// The records list all of their fields, so that TypeScript reports a forgotten one. The server omits those without a
// value.

const NO_RELEVANCE: Complete<LinkedContent> = {
  relevanceType: undefined,
  relevanceList: undefined,
  resourceList: undefined,
}

const createEntry = (fields: LinkedItem): Complete<LinkedItem> => ({
  resourceId: undefined,
  relevanceTitle: undefined,
  relevanceDate: undefined,
  relevanceLink: undefined,
  ...fields,
})

function createLessonsRelevance(type: 'audio' | 'course', ids: number[]): Complete<LinkedContent> {
  const lessons = ids.map((id) => findLesson(type, id)!)
  return {
    relevanceType: type === 'audio' ? LINKED_CONTENT_TYPE.AUDIO : LINKED_CONTENT_TYPE.COURSE,
    relevanceList: lessons.map(({ id, title, audioSeconds }) =>
      // In spite of its name, `relevanceDate` is the length of the lesson.
      createEntry({ resourceId: id, relevanceTitle: title, relevanceDate: audioSeconds }),
    ),
    resourceList: ids,
  }
}

const createCardRelevance = (relevanceType: number, entry: LinkedItem): Complete<LinkedContent> => ({
  ...NO_RELEVANCE,
  relevanceType,
  relevanceList: [createEntry(entry)],
})

function createRelevance(link: Link | undefined, origin: string): Complete<LinkedContent> {
  if (!link) return NO_RELEVANCE
  switch (link.type) {
    case 'audio':
    case 'course':
      return createLessonsRelevance(link.type, link.ids)
    case 'selfCheck':
      return createCardRelevance(LINKED_CONTENT_TYPE.SELF_CHECK, { resourceId: link.id, relevanceTitle: link.title })
    case 'class':
      return createCardRelevance(LINKED_CONTENT_TYPE.CLASS, { resourceId: link.id, relevanceTitle: link.title })
    case 'goods':
      return createCardRelevance(LINKED_CONTENT_TYPE.GOODS, {
        resourceId: link.id,
        relevanceTitle: link.title,
        relevanceLink: link.picture, // Only for goods, this is the address of a picture.
      })
    case 'webPage':
      return createCardRelevance(LINKED_CONTENT_TYPE.LINK, {
        relevanceTitle: link.title,
        relevanceLink: origin + link.path,
      })
    case 'diet':
      return { ...NO_RELEVANCE, relevanceType: LINKED_CONTENT_TYPE.DIET }
    case 'goals':
      return { ...NO_RELEVANCE, relevanceType: LINKED_CONTENT_TYPE.GOALS }
  }
}

/**
 * Creates the record of one step. `stepNumber` is counted from 1. After the last step, `dataCode` is 0, which ends the
 * lesson. `origin` is the origin of this server, for links to its web pages.
 */
export function createStepRecord({ steps }: ChatLesson, stepNumber: number, origin: string): Complete<InteractStep> {
  const step = steps.find((_, index) => index === stepNumber - 1)
  const emptyStep = {
    ...NO_RELEVANCE,
    dataCode: 0,
    messageType: undefined,
    interactionContent: undefined,
    relevanceContent: undefined,
    choiceList: undefined,
  }
  if (!step) return emptyStep
  if ('question' in step) {
    return {
      ...emptyStep,
      dataCode: 1,
      messageType: STEP_TYPE.QUESTION,
      interactionContent: step.question,
      choiceList: step.answers.map(({ text, response, link }) => ({
        ...createRelevance(link, origin),
        optionTitle: text,
        choiceContent: response,
      })),
    }
  }
  return {
    ...emptyStep,
    ...createRelevance(step.link, origin),
    dataCode: 1,
    messageType: STEP_TYPE.STATEMENT,
    interactionContent: step.text,
    relevanceContent: step.linkText,
  }
}
