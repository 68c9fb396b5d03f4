/** Returns a person's age at a certain time, in full years. */
export function getAge(time: number, birthday: number): number {
  const year = new Date(time).getFullYear()
  const birthYear = new Date(birthday).getFullYear()
  const birthdayThisYear = new Date(birthday).setFullYear(year)
  const hasHadBirthday = birthdayThisYear <= time
  return hasHadBirthday ? year - birthYear : year - birthYear - 1
}
