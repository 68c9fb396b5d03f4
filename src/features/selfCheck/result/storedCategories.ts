/**
 * Passes the compared items of a health self-check from the result or comparison to the pages of its categories, which
 * load nothing from the server themselves.
 */

import { CHECK_CATEGORY } from '@/apis/records/selfCheck'
import type { CheckOverview } from '@/apis/records/selfCheckResults'
import { comparedCategories, type ComparedCategory, type ComparedGroup } from '@/services/handovers/selfCheck'
import { CATEGORIES, getChangeGroups, type Category, type ChangeGroup } from './categories'

/** Stores the items of all categories on the phone. The page of a category reads them when it opens. */
export function storeCategories(check: CheckOverview) {
  comparedCategories.set(CATEGORIES.map((category) => toStoredCategory(check, category)))
}

/** Returns the groups of a category that `storeCategories` has stored. */
export function getStoredGroups(categoryId: number): ComparedGroup[] {
  const categories = comparedCategories.get() ?? []
  return categories.find(({ mainId }) => mainId === categoryId)?.allArrayList ?? []
}

function toStoredCategory(check: CheckOverview, category: Category): ComparedCategory {
  const groups = getChangeGroups(check, category)
  return {
    mainId: category.id,
    allArrayList: groups.map((group) => toStoredGroup(group, category)),
    ...getUnusedFields(check, category, groups),
  }
}

function toStoredGroup({ title, subtitleEnding, items }: ChangeGroup, { id }: Category): ComparedGroup {
  const isSymptoms = id === CHECK_CATEGORY.SYMPTOMS
  return {
    title,
    subTitle: `最近两次自检表对比后${subtitleEnding}`,
    count: items.length, // Not the server's count, because the page lists the items below this number.
    list: isSymptoms ? items.map((item) => ({ ...item, isKicked: false })) : items, // `isKicked` is unused, too.
  }
}

/**
 * Returns the fields that no page of this version of the app reads. The format of the stored record is fixed, and
 * includes them.
 */
function getUnusedFields(check: CheckOverview, { id, title, comparisonField }: Category, groups: ChangeGroup[]) {
  const { thisCount = 0, beforeCount = 0 } = check[comparisonField] ?? {}
  return {
    mainTitle: id === CHECK_CATEGORY.SYMPTOMS ? '自检症状' : title,
    showMore: true,
    optionList: [
      { title: '本次', count: thisCount },
      { title: '上次', count: beforeCount },
      ...groups.map((group) => ({ title: group.optionTitle ?? group.title, count: group.count })),
    ],
  }
}
