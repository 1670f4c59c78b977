import { NgModule } from '@angular/core';
import { LazyFormComponent } from './lazy-form.component';

@NgModule({ imports: [LazyFormComponent], exports: [LazyFormComponent] })
export class LazyFormModule {}
