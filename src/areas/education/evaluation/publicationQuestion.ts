import { t } from '@/locales/I18n'

/** Asked where the student rates the lesson next: from then on it can't be changed. */
export const publicationQuestion = () => ({
  text: t('insights.publish_evaluation_for_self_evaluation_confirm'),
  action: t('insights.btn.publish_evaluation'),
})
