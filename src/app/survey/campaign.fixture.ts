/*
 * A campaign in the plain layout, without poster, privacy note, hint or text colour, which tests
 * copy and extend with what they need.
 */
import type { SurveyCampaign } from './surveyCampaign';

export const campaign: SurveyCampaign = {
  id: 1,
  revision: 4,
  max_views: 1,
  cooldown_hours: 24,
  storage_key: 'spring-1',
  content: {
    title: 'نظر شما',
    body: 'دو دقیقه',
    cta_label: 'شروع',
    dismiss_label: 'بعداً',
    cta_url: 'HTTPS://survey.example/a?b=1',
  },
  design: {
    layout: 'plain',
    image_fit: 'cover',
    image_height: 160,
    radius: 24,
    delay_seconds: 10,
    button_color: '#B6FF2E',
    button_text_color: '#202020',
  },
};
