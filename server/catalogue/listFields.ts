/** Fields that the responses of several lists have in common. */

import type { Call } from '../core/endpoints'
import { getHomePage } from '../database/home/homePage'

/**
 * Returns the name of the section on the home tab that has led to a list. The app shows it as the title of the list.
 */
export const getSectionName = ({ db, fields }: Call) =>
  getHomePage(db).sections.find(({ cateId }) => cateId === Number(fields.cateId))?.name

/** Converts a category or a column to an option by which the user can filter a list. */
export const toFilterOption = ({ id, name }: { id: number; name: string }) => ({ code: id, value: name })
