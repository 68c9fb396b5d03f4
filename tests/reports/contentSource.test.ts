/** The app stores how the user has found an item, such as a course, and reports it with the homework about the item. */

import { expect, test } from 'vitest'
import { CONTENT_SOURCE, contentSource, setSubTypeOfResource as clearSourceOfOtherItems } from '@/apis/contentSource'

/** `subTypeOfResource` is the server's name for the source, and `pkId` the id of the item. */
const FROM_SEARCH = { subTypeOfResource: CONTENT_SOURCE.SEARCH, pkId: 8 }

test('the source stays stored while the user is on the page of the item', () => {
  contentSource.set(FROM_SEARCH)
  clearSourceOfOtherItems('8') // Pages know the id from their query, as a string.
  expect(contentSource.get()).toEqual(FROM_SEARCH)
})

test('the page of another item replaces the stored source with an empty one', () => {
  contentSource.set(FROM_SEARCH)
  clearSourceOfOtherItems(9)
  expect(contentSource.get()).toEqual({ subTypeOfResource: '', pkId: 9 })
})
