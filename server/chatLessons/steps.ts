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

/**
 * A chat lesson consists of steps, and each step is a message. These functions convert the steps to the records that
 * the app receives. In the records, the "relevance" is what a message links to, such as a course. `origin` is the
 * origin of this server, for links to its web pages.
 */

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

function listLessons(type: 'audio' | 'course', ids: number[]): Complete<LinkedContent> {
  const lessons = ids.map((id) => findLesson(type, id)!)
  return {
    relevanceType: type === 'audio' ? LINKED_CONTENT_TYPE.AUDIO : LINKED_CONTENT_TYPE.COURSE,
    relevanceList: lessons.map(({ id, title, seconds }) =>
      createEntry({ resourceId: id, relevanceTitle: title, relevanceDate: seconds }),
    ),
    resourceList: ids,
  }
}

function toRelevance(link: Link | undefined, origin: string): Complete<LinkedContent> {
  const createCard = (relevanceType: number, entry: LinkedItem) => ({
    ...NO_RELEVANCE,
    relevanceType,
    relevanceList: [createEntry(entry)],
  })
  switch (link?.type) {
    case undefined:
      return NO_RELEVANCE
    case 'audio':
    case 'course':
      return listLessons(link.type, link.ids)
    case 'selfCheck':
      return createCard(LINKED_CONTENT_TYPE.SELF_CHECK, { resourceId: link.id, relevanceTitle: link.title })
    case 'class':
      return createCard(LINKED_CONTENT_TYPE.CLASS, { resourceId: link.id, relevanceTitle: link.title })
    case 'goods':
      return createCard(LINKED_CONTENT_TYPE.GOODS, {
        resourceId: link.id,
        relevanceTitle: link.title,
        relevanceLink: link.picture,
      })
    case 'webPage':
      return createCard(LINKED_CONTENT_TYPE.LINK, { relevanceTitle: link.title, relevanceLink: origin + link.path })
    case 'diet':
      return { ...NO_RELEVANCE, relevanceType: LINKED_CONTENT_TYPE.DIET }
    case 'smallTargets':
      return { ...NO_RELEVANCE, relevanceType: LINKED_CONTENT_TYPE.GOALS }
  }
}

/** Returns the step with this number, counted from 1. If there is no such step, `dataCode` is 0. */
export function createStep({ steps }: ChatLesson, stepNumber: number, origin: string): Complete<InteractStep> {
  const step = steps.find((_, index) => index + 1 === stepNumber)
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
        ...toRelevance(link, origin),
        optionTitle: text,
        choiceContent: response,
      })),
    }
  }
  return {
    ...emptyStep,
    ...toRelevance(step.link, origin),
    dataCode: 1,
    messageType: STEP_TYPE.STATEMENT,
    interactionContent: step.text,
    relevanceContent: step.linkText,
  }
}
