import { escapeHtml } from '../../src/utils/html'
import { defineEndpoints } from '../core/endpoints'
import { categories } from '../database/lessons/categories'
import { getCatalogueLessons } from '../database/lessons/lessons'
import { sources } from '../database/catalogue/search'

/** Returns the title as HTML, in which the searched text has another colour. */
const highlight = (title: string, searchText: string) =>
  title
    .split(searchText)
    .map(escapeHtml)
    .join(`<span style="color:#109dc9">${escapeHtml(searchText)}</span>`)

export default defineEndpoints({
  searchForMain: ({ db, fields }) => {
    const searchText = fields.searchKey?.trim()
    const searchResultList = [...sources].flatMap(([type, getItems]) => {
      if (!searchText) return []
      const foundItems = getItems(db).filter(({ title }) => title.includes(searchText))
      return foundItems.map(({ id, title }) => ({ id, type, title: highlight(title, searchText) }))
    })
    return {
      categoryPojoList: categories.map(({ id, name }) => ({ code: id, value: name })),
      searchResultList,
      total: searchResultList.length,
    }
  },

  getSearchCourseList: ({ fields }) => {
    const courses = getCatalogueLessons('course').filter(({ categoryId }) => categoryId === Number(fields.categoryId))
    return {
      categoryPojoList: undefined,
      searchResultList: courses.map(({ id, title }) => ({ id, type: undefined, title: escapeHtml(title) })),
      total: courses.length,
    }
  },
})
