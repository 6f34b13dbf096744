import { GetBtnlimitTable } from '@/config/tables/index.ts';
import { guide } from '@/data/above.ts';
import { bindComponent } from '@/platform/ui/index.ts';
import { limitBtn } from './limit-btn.ts';
import { checkIsMeetLimit } from './limits.ts';

export function init(): void {
  Object.assign(guide, { checkIsMeetLimit });
  for (const { BtnUrl } of GetBtnlimitTable().all()) if (BtnUrl) bindComponent(BtnUrl, limitBtn);
}
