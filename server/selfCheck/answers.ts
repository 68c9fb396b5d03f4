/** What a person has selected in a health self-check, and how that differs from an earlier check. */

import type { SymptomCounts } from '../../src/apis/records/selfCheckDashboard'
import type { CheckCategoryCount } from '../../src/apis/records/selfCheckResults'
import type { Complete } from '../core/endpoints'
import type { Check } from '../database/selfCheck/checks'
import { getForm, getSymptomGroups } from '../database/selfCheck/forms'
import { getItemsOfGroups, type Item, type Symptom } from '../database/selfCheck/items'

interface Answers {
  symptoms: Symptom[]
  goodHabits: Item[]
  badHabits: Item[]
  diseases: Item[]
}

/** Returns the selected items, or empty lists if there is no check. */
export function getAnswers(check: Check | undefined): Answers {
  if (!check) return { symptoms: [], goodHabits: [], badHabits: [], diseases: [] }
  const form = getForm(check.formId)
  const filterByIds = <T extends Item>(items: T[], selectedIds: number[]) =>
    items.filter(({ id }) => selectedIds.includes(id))
  return {
    symptoms: filterByIds(getItemsOfGroups(form.symptoms), check.symptomIds),
    // `habitIds` contains both good and bad habits.
    goodHabits: filterByIds(getItemsOfGroups(form.goodHabits), check.habitIds),
    badHabits: filterByIds(getItemsOfGroups(form.badHabits), check.habitIds),
    diseases: filterByIds(getItemsOfGroups(form.diseases), check.diseaseIds),
  }
}

/** Returns all symptoms from which the person could select. */
export const getOfferedSymptoms = (check: Check): Symptom[] =>
  getItemsOfGroups(getSymptomGroups(getForm(check.formId), check.sex))

export const getNames = (items: Item[]) => items.map(({ name }) => name)

/** Groups the items of two checks by what has changed. */
export function compareItems<T extends Item>(items: T[], earlierItems: T[]) {
  const ids = items.map(({ id }) => id)
  const earlierIds = earlierItems.map(({ id }) => id)
  return {
    added: items.filter(({ id }) => !earlierIds.includes(id)),
    remaining: items.filter(({ id }) => earlierIds.includes(id)),
    gone: earlierItems.filter(({ id }) => !ids.includes(id)),
  }
}

/**
 * Counts the symptoms of two checks, and what has changed. The short names are those of the dashboard and of the old
 * one-page form.
 */
export function countSymptomChanges(check: Check, earlierCheck: Check | undefined): Complete<SymptomCounts> {
  const { symptoms } = getAnswers(check)
  const { symptoms: earlierSymptoms } = getAnswers(earlierCheck)
  const { added, remaining, gone } = compareItems(symptoms, earlierSymptoms)
  return {
    th: symptoms.length, // "This" check
    bf: earlierSymptoms.length, // The check "before"
    add: added.length,
    still: remaining.length,
    del: gone.length,
  }
}

/** Compares the items of one category, such as the bad habits. Returns both the numbers and the items. */
export function compareCategory(items: Item[], earlierItems: Item[]): Complete<CheckCategoryCount> {
  const { added, remaining, gone } = compareItems(items, earlierItems)
  return {
    thisCount: items.length,
    beforeCount: earlierItems.length,
    addCount: added.length,
    // "Will" means items that are still there, and "finish" those that are gone.
    willCount: remaining.length,
    finishCount: gone.length,
    addList: added.map(toCategoryItem),
    willList: remaining.map(toCategoryItem),
    finishList: gone.map(toCategoryItem),
  }
}

function toCategoryItem(item: Item | Symptom) {
  // Habits and diseases have no explanations.
  const explanations = 'explanations' in item ? item.explanations : []
  // The app expects each explanation as a list of phrases.
  return { id: item.id, itemName: item.name, describes: explanations.map((text) => text.split('，')) }
}
