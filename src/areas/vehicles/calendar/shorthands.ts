/** How German driving schools abbreviate the kinds of lesson; in every language. */
export const shorthands: Record<string, string> = {
  'lesson_type.normal': 'ÜB',
  'lesson_type.overland': 'ÜL',
  'lesson_type.highway': 'AB',
  'lesson_type.night': 'NF',
  'lesson_type.mtl_exam': 'ÜS',
  'lesson_type.instruction': 'UW',
  'lesson_type.exam': 'PR',
  'lesson_type.repeated_exam': 'WPR',
  'lesson_type.gratis_exam': 'PR',
}
