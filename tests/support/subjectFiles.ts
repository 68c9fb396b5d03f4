import { existsSync, readdirSync } from 'node:fs'

/**
 * The subjects in the environment variable `SUBJECTS`, such as `SUBJECTS="shop exams"`. If there are none, all are
 * tested.
 */
export const selectedSubjects = process.env.SUBJECTS?.split(' ').filter(Boolean) ?? []

/** Returns the selected subjects for which `tests/<subject>` contains a file of this name. */
export function findSubjectsWithFile(fileName: string): string[] {
  const subjects = selectedSubjects.length > 0 ? selectedSubjects : readdirSync('tests')
  return subjects.filter((subject) => existsSync(`tests/${subject}/${fileName}`))
}
