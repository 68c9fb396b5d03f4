// @vitest-environment node
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { describe, expect, test } from 'vitest'
import { getPagePaths } from '@/navigation/pageTable'
import { getUsers } from '../../server/core/users'
import { Database } from '../../server/core/database'

const markdownFiles = readdirSync('docs').filter((file) => file.endsWith('.md'))

/**
 * The capture leaves out the leading slash, as the paths from `getPagePaths` have none, and it
 * ends before a query.
 */
const PAGE_ROUTE = /`\/(pages\/[\w/]+\w)[`?]/g
/**
 * Eleven digits that start with 1380 or 1390. Numbers with another prefix aren't checked.
 */
const PHONE_NUMBER = /\b(13[89]0\d{7})\b/g
/**
 * A path with other characters, such as the `*` of a glob pattern, doesn't match and is skipped.
 */
const PROJECT_PATH = /`((?:build|docs|env|scripts|server|src|tests)\/[\w./-]*)`/g

describe.each(['README.md', ...markdownFiles.map((file) => `docs/${file}`)])('%s', (file) => {
  const text = readFileSync(file, 'utf8')
  const findAll = (pattern: RegExp) => [...text.matchAll(pattern)].map(([, match]) => match)

  test('all pages that the file mentions exist', () => {
    expect(findAll(PAGE_ROUTE).filter((route) => !getPagePaths().includes(route))).toEqual([])
  })

  test('all phone numbers that the file mentions belong to users in the seed data', () => {
    const phoneNumbers = getUsers(new Database()).map(({ telephone }) => telephone)
    expect(findAll(PHONE_NUMBER).filter((phone) => !phoneNumbers.includes(phone))).toEqual([])
  })

  test('all files that the file mentions exist', () => {
    // Relative paths are looked up from the working directory, so the tests must run in the
    // project's root.
    expect(findAll(PROJECT_PATH).filter((path) => !existsSync(path))).toEqual([])
  })
})
