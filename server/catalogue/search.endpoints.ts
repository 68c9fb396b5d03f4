import { escapeHtml } from '../../src/utils/html'
import { family } from '../core/family'
import { categories, offered } from '../world/lessons/content'
import { sources } from '../world/catalogue/search'

/** A title as HTML, with the word in the accent colour. */
const marked = (title: string, word: string) =>
  title
    .split(word)
    .map(escapeHtml)
    .join(`<span style="color:#109dc9">${escapeHtml(word)}</span>`)

export default family({
  searchForMain: ({ world, fields }) => {
    const word = fields.searchKey?.trim()
    const searchResultList = word
      ? [...sources].flatMap(([type, source]) =>
          source(world)
            .filter(({ title }) => title.includes(word))
            .map(({ id, title }) => ({ id, type, title: marked(title, word) })),
        )
      : []
    return {
      categoryPojoList: categories.map(({ id, name }) => ({ code: id, value: name })),
      searchResultList,
      total: searchResultList.length,
    }
  },

  getSearchCourseList: ({ fields }) => {
    const found = offered('course').filter(({ category }) => category === Number(fields.categoryId))
    return {
      categoryPojoList: undefined,
      searchResultList: found.map(({ id, title }) => ({ id, type: undefined, title: escapeHtml(title) })),
      total: found.length,
    }
  },
})
