/**
 * The compared items of a health self-check, which a result or a comparison stores for the pages of its categories.
 * These pages load nothing from the server.
 */

import { CHECK_CATEGORY } from '@/apis/records/selfCheck'
import type { CheckOverview } from '@/apis/records/selfCheckResults'
import { comparedCategories, type ComparedCategory, type ComparedGroup } from '@/services/handovers/selfCheck'
import { CATEGORIES, getChangeGroups, type Category } from './categories'

/** Call this before a page of a category opens. */
export function storeCategories(check: CheckOverview) {
  comparedCategories.set(CATEGORIES.map((category) => toStoredCategory(check, category)))
}

/** Returns the groups of a category that `storeCategories` has stored. */
export function getStoredGroups(categoryId: number): ComparedGroup[] {
  const categories = comparedCategories.get() ?? []
  return categories.find(({ mainId }) => mainId === categoryId)?.allArrayList ?? []
}

function toStoredCategory(check: CheckOverview, category: Category): ComparedCategory {
  const { id, title, countField } = category
  const { thisCount = 0, beforeCount = 0 } = check[countField] ?? {}
  const groups = getChangeGroups(check, category)
  const isSymptoms = id === CHECK_CATEGORY.SYMPTOMS
  return {
    mainId: id,
    allArrayList: groups.map(({ title: groupTitle, subtitleEnding, items }) => ({
      title: groupTitle,
      subTitle: `最近两次自检表对比后${subtitleEnding}`,
      // The page lists the items below this number, so the server's own count isn't used.
      count: items.length,
      list: isSymptoms ? items.map((item) => ({ ...item, isKicked: false })) : items,
    })),
    // Like `isKicked`, the following fields belong to the format of the stored record. This version never reads them.
    mainTitle: isSymptoms ? '自检症状' : title,
    showMore: true,
    optionList: [
      { title: '本次', count: thisCount },
      { title: '上次', count: beforeCount },
      ...groups.map((group) => ({ title: group.optionTitle ?? group.title, count: group.count })),
    ],
  }
}
