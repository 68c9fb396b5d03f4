/**
 * Returns the birthday as phones send it: midnight in their time zone, which is that of this computer. `date` is a text
 * such as `1990-05-12`.
 */
export const toBirthday = (date: string): number => new Date(`${date}T00:00:00`).getTime()

/** Returns a person's age at a certain time, in full years. */
export function getAge(time: number, birthday: number): number {
  const year = new Date(time).getFullYear()
  const birthYear = new Date(birthday).getFullYear()
  const birthdayThisYear = new Date(birthday).setFullYear(year)
  const hasHadBirthday = birthdayThisYear <= time
  return hasHadBirthday ? year - birthYear : year - birthYear - 1
}
